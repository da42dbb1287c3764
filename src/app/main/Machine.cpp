#include "app/main/Machine.hpp"

#include <filesystem>

namespace kelo {

using namespace rt;

static Folders foldersOf(const Path& files) {
    const Path install = besideProgram("package");
    if (files == Path()) return Folders::ofUser(install, "rivire");
    return {install, files / "storage", files / "cache", files / "temp"};
}

Machine::Machine(const Options& options)
    : folders(foldersOf(options.files)),
      mixer(options.offscreen ? Mixer::Output::none : Mixer::Output::device),
      window(make<Window>(Window::Look{"Brisa Rivire", options.device.size, options.offscreen})),
      stage(make<Stage>(*window)),
      app(make<DesktopApp>(options.device, window)),
      extensions(options.server) {
    fonts.load(folders.install / "fonts");
}

Machine::~Machine() {
    stage->close();
}

Path besideProgram(std::string_view name) {
    return Path(std::filesystem::read_symlink("/proc/self/exe").parent_path().string()) / name;
}

}  // namespace kelo
