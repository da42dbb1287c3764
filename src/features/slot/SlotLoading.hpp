#pragma once
#include "common/contracts/Q9Error.hpp"
#include "runtime/core/Core.hpp"

namespace rt {
class Assets;
class Path;
struct Error;
struct ModuleAsk;
}  // namespace rt

namespace kelo {

class ActiveSlot;
class Timeout;

// One of the slot's files can't be used and has to be downloaded again.
class SlotLoadError final : public Q9Error {
public:
    static constexpr unsigned ASSET_UNZIP_FAILED = 700001, TIMEOUT = 700002;
    using Q9Error::Q9Error;
};

// Loads a slot's code and pictures from the device and reports the progress. A load ends with one of two
// notifications, ACTIVE_SLOT_LOAD_COMPLETE or ACTIVE_SLOT_LOAD_ERROR, unless it is abandoned.
class MobileActiveSlotLoadingProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "BaseActiveSlotLoadingProxy";

    void loadSlot(const rt::Ref<ActiveSlot>& slot);
    bool isLoading() const { return bool(_slot); }
    void abandonLoad();

private:
    template <class F>
    void loadModule(const rt::Path& file, const rt::ModuleAsk& ask, F arrived);
    template <class F>
    void open(const rt::Path& file, F arrived);
    void progressed(double ratio);
    void fail(unsigned code, const std::string& text);

    rt::Ref<ActiveSlot> _slot;  // null: nothing is being loaded
    rt::Ref<rt::Assets> _pictures;
    rt::Ref<Timeout> _patience;  // gives up files that can't be read
};

}  // namespace kelo
