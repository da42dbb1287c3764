#include "machine/Machine.hpp"

#include <filesystem>

#include "runtime/display/Image.hpp"
#include "runtime/display/Layout.hpp"
#include "runtime/display/Text.hpp"

namespace kelo {

using namespace rt;

static Folders foldersOf(const Machine::Options& options) {
    if (options.files == Path())
        return Folders::ofUser(options.install, options.isSecond ? "rivire-second" : "rivire");
    return {options.install, options.files / "storage", options.files / "cache", options.files / "temp"};
}

// The device at the size that its window has: with as many points, so that it keeps its layout.
static DeviceProfile shown(DeviceProfile device, Size size) {
    device.dotsPerInch = int(std::lround(device.dotsPerInch * size.width / device.size.width));
    device.size = size;
    return device;
}

// A short note of the system's, as phones show it: above everything, and gone by itself.
static void showToast(const std::string& message) {
    constexpr double MARGIN = 16, RIM = 3;
    constexpr Ms SHOWN{3500};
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

Machine::Machine(const Options& options)
    : folders(foldersOf(options)),
      mixer(options.offscreen ? Mixer::Output::none : Mixer::Output::device),
      window(
          make<DesktopWindow>(DesktopWindow::Look{"Brisa Rivire", options.device.size, options.offscreen})),
      stage(make<Stage>(*window)),
      app(make<DesktopApp>(shown(options.device, window->size()), window)),
      extensions(options.server) {
    if (options.isSecond) extensions.social->player = "1002";
    app->storePage = options.server + "/app";
    network.wakeBy(window->connection());
    extensions.tools->on("toast", [](const Value& arguments) { showToast(arguments[0].printed()); });
}

Machine::~Machine() {
    stage->close();
}

Path besideProgram(std::string_view name) {
    return Path(std::filesystem::read_symlink("/proc/self/exe").parent_path().string()) / name;
}

}  // namespace kelo
