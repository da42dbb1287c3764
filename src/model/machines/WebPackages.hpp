#pragma once
#include <deque>

#include "model/machines/Slots.hpp"
#include "runtime/signal/Signal.hpp"

namespace kelo {

struct NxToolsEvent;

// A game that is a web page, or the wrapper: a page around such games, which they share. The package is an archive
// and a list with the digests of its files. It is unpacked into the folders of the device's web server.
struct WebPackage : rt::Object {
    static Ref<WebPackage> game(const IMobileSlotModel& slot);
    static Ref<WebPackage> wrapper(const IMobileSlotModel& slot);

    std::string archiveUrl, digestsUrl;
    rt::Path archive, digests, target;
    rt::Path root;          // the paths in the archive begin here
    rt::Path temporary;     // what is deleted when the archive has been unpacked
    std::string complaint;  // the text of the error when the package is damaged
};

// Unpacks packages and compares their files with the digests. It works on one package at a time, because the
// device's answers don't say which package they are about.
class WebPackagesProxy final : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "WebPackagesProxy";
    void onRegister() override;

    template <class T, class F>
    void unpack(const Ref<WebPackage>& package, T* owner, F answered) {  // answered(bool isWhole)
        add({package, true, {owner, std::move(answered)}});
    }
    template <class T, class F>
    void validate(const Ref<WebPackage>& package, T* owner, F answered) {
        add({package, false, {owner, std::move(answered)}});
    }

private:
    struct Job {
        Ref<WebPackage> package;
        bool isPacked;
        rt::Callback<bool> answered;
    };
    void add(Job job);
    void next();
    void unzipped(NxToolsEvent& event);
    void compare();
    void compared(NxToolsEvent& event);
    void finish(bool isWhole);

    std::deque<Job> _jobs;  // the device works on the first one
};

}  // namespace kelo
