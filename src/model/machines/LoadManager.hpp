#pragma once
#include <deque>

#include "common/contracts/Q9Error.hpp"
#include "runtime/core/Core.hpp"
#include "runtime/file/FileWriter.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/net/Http.hpp"

namespace kelo {

// A file on its way from a server to the device. It takes its place only when all of it has arrived.
class FileLoad final : public rt::Object {
public:
    FileLoad(std::string address, rt::Path file) : address(std::move(address)), file(std::move(file)) {}
    void start(rt::http::Request request);
    void fail(unsigned code, const std::string& text);  // also for a file that has arrived damaged
    void discard();                                     // ends it in silence

    const std::string address;
    const rt::Path file;
    int progress = 0;                                           // percent
    rt::Ref<Q9Error> error;                                     // once it has failed
    rt::Signal<FileLoad&> sigProgress, sigComplete, sigFailed;  // either of the latter ends it

protected:
    void onClose() override { stop(); }

private:
    void received(rt::http::Load& load);
    void arrived(rt::http::Load& load);
    void moveWhenWritten();
    void stop();
    rt::Path part() const { return file.neighbour(".tmp"); }  // what has arrived so far

    rt::Ref<rt::http::Load> _load;
    rt::Ref<rt::FileWriter> _writer;
    bool _hasArrived = false;
};

// Loads files one after the other. Each kind of files has a queue of its own, so that none holds up the others.
class LoadManagerProxy : public rt::Proxy {
public:
    // Gives the load that is known for this address, if there is one. An urgent one comes before all that wait.
    rt::Ref<FileLoad> load(const std::string& address, const rt::Path& file, bool isUrgent = false);
    rt::Ref<FileLoad> find(std::string_view address) const;  // waiting or under way
    void cancel(const FileLoad& load);
    void setPaused(bool paused);  // what is under way goes on

    rt::Signal<bool> sigPaused;  // dispatched by each setPaused()

protected:
    explicit LoadManagerProxy(rt::http::Request request) : _request(std::move(request)) {}

private:
    void next();
    void ended(FileLoad& load);

    const rt::http::Request _request;      // what all loads have in common
    std::deque<rt::Ref<FileLoad>> _loads;  // the first is under way
    bool _isPaused = false, _isLoading = false;
};

// Pictures of machines, and digests that a machine lacks when it starts.
class CacheableLoadManagerProxy final : public LoadManagerProxy {
public:
    static constexpr std::string_view NAME = "CacheableLoadManagerProxy";
    CacheableLoadManagerProxy() : LoadManagerProxy({.atMost = rt::http::LARGEST_PICTURE}) {}
    void resume();  // unless the app is away or has no network: then it rests
};

class PauseLoadManagerCommand : public rt::Simple<> {
    void run() override { core().proxy<CacheableLoadManagerProxy>().setPaused(true); }
};
class ResumeLoadManagerCommand : public rt::Simple<> {
    void run() override { core().proxy<CacheableLoadManagerProxy>().resume(); }
};

}  // namespace kelo
