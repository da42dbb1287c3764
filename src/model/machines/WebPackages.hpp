#pragma once
#include <deque>

#include "model/machines/Slots.hpp"
#include "runtime/signal/Signal.hpp"

namespace kelo {

struct NxToolsEvent;

// A game that is a web page, or the page around such games, which they share. It arrives as an archive with the digests
// of all its files, and is unpacked to where the device's web server finds it.
struct WebPackage : rt::Object {
    static Ref<WebPackage> game(const IMobileSlotModel& slot);
    static Ref<WebPackage> wrapper(const IMobileSlotModel& slot);

    std::string archiveUrl, digestsUrl;
    rt::Path archive, digests, target;
    rt::Path root;          // its files are named from there
    rt::Path temporary;     // where the archive arrives
    rt::Path all;           // what to delete when it is damaged
    std::string complaint;  // the text of the error in that case
};

// Unpacks packages and compares them with their digests, one after the other, since the device doesn't say which of
// them it answers.
class WebPackagesProxy final : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "WebPackagesProxy";
    void onRegister() override;

    template <class T, class F>
    void unpack(const Ref<WebPackage>& package, T* owner, F answered) {  // with whether it is whole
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

    std::deque<Job> _jobs;  // the first is under way
};

}  // namespace kelo
