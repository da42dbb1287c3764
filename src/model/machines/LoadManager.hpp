#pragma once
#include <deque>

#include "common/contracts/Q9Error.hpp"
#include "common/utils/Timeout.hpp"
#include "runtime/core/Core.hpp"
#include "runtime/file/FileWriter.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/net/Http.hpp"

namespace kelo {

// Downloads a file from a server. Nothing is stored under the file's name before all of it has arrived.
class FileLoad final : public rt::Object {
public:
    FileLoad(std::string address, rt::Path file) : address(std::move(address)), file(std::move(file)) {}
    void start(rt::http::Request request);
    void fail(unsigned code, const std::string& text);  // also called when the file proves to be damaged
    void discard();  // ends the load without a signal, and deletes what has arrived

    const std::string address;
    const rt::Path file;
    int progress = 0;                                           // percent
    bool isUrgent = false;                                      // the player waits for it
    rt::Ref<Q9Error> error;                                     // null unless the download has failed
    rt::Signal<FileLoad&> sigProgress, sigComplete, sigFailed;  // it ends with one of the latter two
    rt::Signal<FileLoad&> sigRepeat;  // a gap in the network has stopped it, and it can be started again

protected:
    void onClose() override { stop(); }

private:
    void received(rt::http::Load& load);
    void arrived(rt::http::Load& load);
    void interrupted(rt::http::Load& load);
    void moveWhenWritten();
    void stop();
    rt::Path part() const { return file.neighbour(".tmp"); }  // what has arrived so far

    rt::Ref<rt::http::Load> _load;
    rt::Ref<rt::FileWriter> _writer;
    rt::Ref<Timeout> _pause;  // before the next try
    rt::Ms _began = {};       // the latest try
    rt::Ms _patience = 70_s;  // for new tries
    bool _hasArrived = false;
};

// Downloads files one after the other. Each kind of file has its own queue, so that none holds up the others.
class LoadManagerProxy : public rt::Proxy {
public:
    // Returns the load of this address into this file: a new one, or the one that is in the queue already. An urgent one
    // comes before all others that wait.
    rt::Ref<FileLoad> load(const std::string& address, const rt::Path& file, bool isUrgent = false);
    rt::Ref<FileLoad> find(std::string_view address) const;  // null when the address isn't in the queue
    void cancel(FileLoad& load);
    void setPaused(bool paused);  // a download that has begun goes on

    rt::Signal<bool> sigPaused;  // dispatched by each setPaused()

protected:
    explicit LoadManagerProxy(rt::http::Request request) : _request(std::move(request)) {}
    void hurry();  // urgent ones come before all others that wait

private:
    void next();
    void repeat(FileLoad& load);
    void ended(FileLoad& load);

    const rt::http::Request _request;      // what all loads have in common
    std::deque<rt::Ref<FileLoad>> _loads;  // the first one is being downloaded
    bool _isPaused = false, _isLoading = false;
};

// Pictures of machines, and digests that a machine lacks when it starts.
class CacheableLoadManagerProxy final : public LoadManagerProxy {
public:
    static constexpr std::string_view NAME = "CacheableLoadManagerProxy";
    CacheableLoadManagerProxy() : LoadManagerProxy({.atMost = rt::http::LARGEST_PICTURE}) {}
    void resume();  // stays paused while the app is in the background or has no network
};

class PauseLoadManagerCommand : public rt::Simple<> {
    void run() override { core().proxy<CacheableLoadManagerProxy>().setPaused(true); }
};
class ResumeLoadManagerCommand : public rt::Simple<> {
    void run() override { core().proxy<CacheableLoadManagerProxy>().resume(); }
};

}  // namespace kelo
