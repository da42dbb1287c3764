/*
 * Brings one slot at a time from files on the device into memory. loadSlot asks for the slot's
 * code module and then for the package of its pictures, and the opened package feeds a fresh
 * rt::Assets whose progress reports drive the load to its end. Success, error and timeout pass
 * through abandonLoad, which clears the shared state before the result is sent.
 */
#include "features/slot/SlotLoading.hpp"

#include "common/notes/LobbyNotes.hpp"
#include "common/utils/Text.hpp"
#include "common/utils/Timeout.hpp"
#include "features/slot/ActiveSlot.hpp"
#include "runtime/file/Archive.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/value/Xml.hpp"

namespace kelo {

// The manifest's wishes for single pictures: a texture format that takes half the memory, or loading a picture only
// when it is shown.
static rt::Assets::Wishes wishesIn(const rt::Archive& package) {
    // The keys are in lower case because the attribute is lowered before the lookup: "BGRA4444"
    // becomes "bgra4444" and gives rgba4444. An unknown spelling leaves the wish's format as it
    // was.
    static const std::map<std::string, rt::PixelFormat> FORMATS = {
        {"bgrapacked4444", rt::PixelFormat::rgba4444},
        {"rgba4444", rt::PixelFormat::rgba4444},
        {"bgra4444", rt::PixelFormat::rgba4444},
        {"argb4444", rt::PixelFormat::rgba4444},
        {"4444", rt::PixelFormat::rgba4444},
        {"bgrpacked565", rt::PixelFormat::rgb565},
        {"rgb565", rt::PixelFormat::rgb565},
        {"bgr565", rt::PixelFormat::rgb565},
        {"565", rt::PixelFormat::rgb565},
        {"highcolor", rt::PixelFormat::rgb565}};
    rt::Assets::Wishes wishes;
    // The additional manifest comes second, so for a picture named in both files its
    // comesWhenShown replaces the first one.
    for (const char* file : {"manifest.xml", "additionalManifest.xml"}) {
        if (!package.find(file)) continue;
        try {
            const rt::Bytes text = package.read(file);
            const auto manifest = rt::make<rt::Xml>(rt::asText(text));
            for (const rt::Xml::Node& bitmap : manifest->root().child("bitmaps").children()) {
                rt::Assets::Wish& wish = wishes[std::string(StringUtils::trim(bitmap.text()))];
                wish.comesWhenShown = bitmap.attribute("comesWhenShown") == "true";
                const auto format = FORMATS.find(StringTools::toLowerCase(bitmap.attribute("textureFormat")));
                if (format != FORMATS.end()) wish.format = format->second;
            }
        } catch (const rt::Error&) {}  // the slot reads the manifest too and will report the error
    }
    return wishes;
}

// The files are read one after the other, so the pictures arrive last.
void MobileActiveSlotLoadingProxy::loadSlot(const Ref<ActiveSlot>& slot) {
    constexpr rt::Ms PATIENCE = 15_s;
    // A load that is still running is given up first, so that _slot and _pictures belong to the
    // new one alone.
    abandonLoad();
    const IMobileSlotModel& model = *slot->slotModel;
    _slot = slot;
    // A picture of 1024 by 1024 pixels takes 4 MB with rgba8888 and 2 MB with rgba4444.
    _pictures = rt::make<rt::Assets>(rt::TextureOptions{
        .format = model.hasModule() ? rt::PixelFormat::rgba8888 : rt::PixelFormat::rgba4444});
    _patience =
        Timeout::after(this, PATIENCE, [this] { fail(SlotLoadError::TIMEOUT, "Timeout serialising file"); });
    loadModule(model.slotFile(), {.id = model.id(), .version = model.version()},
               [this](const Ref<rt::Module>& code) { _slot->setSlot(code); });
    // The timer covers only the reading of the files; once the package is open, loading the
    // pictures has no time limit here.
    auto usePictures = [this](const std::shared_ptr<const rt::Archive>& assets) {
        _patience->stop();
        _pictures->enqueue(assets, wishesIn(*assets));
        _pictures->load(this, &MobileActiveSlotLoadingProxy::progressed);
    };
    if (!model.hasModule()) return open(model.assetsFile(), usePictures);
    loadModule(model.assetsFile(),
               {.id = model.id(),
                .version = model.assetsVersion(),
                .kind = rt::module::ASSETS,
                .target = std::string(valueOf(*currentLayout()))},
               [usePictures](const Ref<rt::Module>& package) { usePictures(package->assets()); });
}

template <class F>
void MobileActiveSlotLoadingProxy::loadModule(const rt::Path& file, const rt::ModuleAsk& ask, F arrived) {
    rt::Module::load(this, file, ask, [this, arrived](const rt::Result<Ref<rt::Module>>& package) {
        package ? arrived(*package) : fail(unsigned(package.error().id), package.error().what());
    });
}

// Reads a plain archive, which can't contain code.
template <class F>
void MobileActiveSlotLoadingProxy::open(const rt::Path& file, F arrived) {
    using Opened = rt::Result<std::shared_ptr<const rt::Archive>>;
    // A bad file makes the archive's constructor throw. The error is caught here and handed over
    // as a result, so that the callback below can pass it to fail().
    auto read = [file]() -> Opened {
        try {
            return std::make_shared<const rt::Archive>(file);
        } catch (const rt::Error& error) { return error; }
    };
    rt::loop().work(rt::Worker::files, this, read, [this, arrived](const Opened& archive) {
        archive ? arrived(*archive) : fail(SlotLoadError::ASSET_UNZIP_FAILED, archive.error().what());
    });
}

// A ratio of 0 gives 2 percent, 0.5 gives 2 + 49 = 51, and 1 gives 100 and ends the load.
void MobileActiveSlotLoadingProxy::progressed(double ratio) {
    constexpr int OF_CODE = 2;  // the code's share of the progress, in percent
    send(NotesSlots::ACTIVE_SLOT_LOAD_PROGRESS, OF_CODE + int((100 - OF_CODE) * ratio));
    if (ratio < 1) return;
    // abandonLoad clears _slot, so this reference keeps the slot for the notification. The state
    // is cleared before sending, so a listener already finds isLoading() false and can start the
    // next load.
    const Ref<ActiveSlot> slot = _slot;
    slot->setSlotAssets(_pictures);
    abandonLoad();
    send(NotesSlots::ACTIVE_SLOT_LOAD_COMPLETE, slot);
}

void MobileActiveSlotLoadingProxy::abandonLoad() {
    endAll();
    _slot = nullptr;
    _pictures = nullptr;
}

// The slot stays registered, so that whoever handles the error can find its files.
void MobileActiveSlotLoadingProxy::fail(unsigned code, const std::string& text) {
    abandonLoad();
    send(NotesSlots::ACTIVE_SLOT_LOAD_ERROR, rt::make<SlotLoadError>(code, text));
}

}  // namespace kelo
