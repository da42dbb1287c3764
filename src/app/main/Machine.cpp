#include "app/main/Machine.hpp"

#include <filesystem>

namespace kelo {

using namespace rt;

static Folders foldersOf(const Machine::Options& options) {
    if (options.files == Path()) return Folders::ofUser(options.install, "rivire");
    return {options.install, options.files / "storage", options.files / "cache", options.files / "temp"};
}

Machine::Machine(const Options& options)
    : folders(foldersOf(options)),
      mixer(options.offscreen ? Mixer::Output::none : Mixer::Output::device),
      window(make<Window>(Window::Look{"Brisa Rivire", options.device.size, options.offscreen})),
      stage(make<Stage>(*window)),
      app(make<DesktopApp>(options.device, window)),
      extensions(options.server) {}

Machine::~Machine() {
    stage->close();
}

Path besideProgram(std::string_view name) {
    return Path(std::filesystem::read_symlink("/proc/self/exe").parent_path().string()) / name;
}

}  // namespace kelo
