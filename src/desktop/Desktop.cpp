#include "desktop/Desktop.hpp"

#include <malloc.h>

#include <array>
#include <cstring>
#include <filesystem>

#include "desktop/PaymentSheet.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/display/Layout.hpp"
#include "runtime/display/Text.hpp"

namespace kelo {

using namespace rt;

static Folders foldersOf(const Desktop::Options& options) {
    if (options.files == Path())
        return Folders::ofUser(options.install, options.isSecond ? "rivire-second" : "rivire");
    return {options.install, options.files / "storage", options.files / "cache", options.files / "temp"};
}

// The device with the actual size of its window. Its density changes with the size, so that the app keeps its layout.
static DeviceProfile shown(DeviceProfile device, Size size) {
    device.dotsPerInch = int(std::lround(device.dotsPerInch * size.width / device.size.width));
    device.size = size;
    return device;
}

// Shows a short message of the system, as phones do: above everything else, for a few seconds.
static void showToast(const std::string& message) {
    constexpr double MARGIN = 16, RIM = 3;
    constexpr Ms SHOWN = 3.5_s;
    constexpr std::uint32_t WINE = 0x3A0A12, GOLD = 0xFFC500, CREAM = 0xFFF4DC;
    auto text = make<Text>(Size{}, TextStyle{"ProximaNova-Regular", 24, CREAM}, message);
    text->setAutoSize(AutoSize::both);
    text->setPosition({MARGIN, MARGIN});
    auto toast = stage().top().add(make<Container>());
    toast->setTouchable(false);
    const Size panel{text->width() + 2 * MARGIN, text->height() + 2 * MARGIN};
    toast->add(make<Image>(Size{panel.width + 2 * RIM, panel.height + 2 * RIM}, GOLD))
        ->setPosition({-RIM, -RIM});
    toast->add(make<Image>(panel, WINE));
    toast->add(*text);
    auto [width, height] = stage().size();
    toast->setY(std::floor(height - toast->height() - 2 * MARGIN));
    centreX(*toast, {0, 0, width, height});
    loop().after(toast.get(), SHOWN, [toast = toast.get()] { toast->close(); });
}

// Software graphics drivers keep their pictures on the heap, and memory is slow when it is used for the first time.
// So that no frame has to wait for it, a worker fills some memory in advance, block by block. The heap then keeps it.
static void warmHeap(Loop& loop, Object* owner) {
    constexpr std::size_t BLOCK = 8 << 20, BLOCKS = 7, LARGEST = 32 << 20, KEPT = 128 << 20;
    mallopt(M_MMAP_THRESHOLD, LARGEST);
    mallopt(M_TRIM_THRESHOLD, KEPT);
    std::array<std::shared_ptr<char[]>, BLOCKS> blocks;  // all allocated before one is freed
    for (auto& block : blocks) block = std::make_shared_for_overwrite<char[]>(BLOCK);
    for (auto& block : blocks)
        loop.work(
            Worker::files, owner,
            [block = std::move(block)] {
                std::memset(block.get(), 1, BLOCK);
                return true;
            },
            [] {});
}

Desktop::Desktop(const Options& options)
    : folders(foldersOf(options)),
      mixer(options.offscreen ? Mixer::Output::none : Mixer::Output::device),
      window(
          make<DesktopWindow>(DesktopWindow::Look{"Brisa Rivire", options.device.size, options.offscreen})),
      stage(make<Stage>(*window)),
      app(make<DesktopApp>(shown(options.device, window->size()), window)),
      extensions(options.server) {
    warmHeap(loop, stage.get());
    stage->sigFrame.once(window.get(), &DesktopWindow::open);  // with the first frame
    if (options.isSecond) extensions.social->player = "1002";
    app->storePage = options.server + "/app";
    network.wakeBy(window->connection());
    if (!options.offscreen) extensions.store->ask = askToPay;
    extensions.tools->on("toast", [](const Value& arguments) { showToast(arguments[0].printed()); });
}

Desktop::~Desktop() {
    stage->close();
}

Path besideProgram(std::string_view name) {
    return Path(std::filesystem::read_symlink("/proc/self/exe").parent_path().string()) / name;
}

}  // namespace kelo
