// gallery [--shots FOLDER]: opens the gallery, or plays through it offscreen and leaves pictures.

#include <filesystem>
#include <iostream>

#include "gallery/Gallery.hpp"
#include "runtime/app/DesktopApp.hpp"
#include "runtime/display/Fonts.hpp"
#include "runtime/display/Picture.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/file/File.hpp"

using namespace rt;

namespace {

Path besideProgram(std::string_view name) {
    return Path(std::filesystem::read_symlink("/proc/self/exe").parent_path().string()) / name;
}

void save(const std::string& folder, const std::string& name) {
    Path file = Path(std::filesystem::absolute(folder).lexically_normal().string()) / (name + ".png");
    if (auto failure = file::write(file, encodePicture(stage().picture()))) throw *failure;
    std::cout << file.text() << "\n";
}

struct Show {  // in the order in which it is taken down
    explicit Show(bool offscreen)
        : loop(offscreen ? Loop::Clock::byHand : Loop::Clock::real),
          window(make<Window>(Window::Look{"Gallery", gallery::Gallery::SIZE, offscreen})),
          stage(make<Stage>(*window)) {
        fonts.load(besideProgram("package") / "fonts");
        assets->enqueue(besideProgram("package") / "skin" / "phone" / "x1.0" / "core");
        assets->load(stage.get(), [this](double progress) {
            if (progress == 1) stage->root().add(make<gallery::Gallery>(assets));
        });
        stage->start();
    }
    ~Show() {
        stage->close();
        assets->close();
    }

    Loop loop;
    Fonts fonts;
    Ref<Window> window;
    Ref<Stage> stage;
    Ref<Assets> assets = make<Assets>();
};

void takePictures(const std::string& folder) {
    std::filesystem::create_directories(folder);
    Show show(true);
    auto press = [&](Pointer::Phase phase, Point at) { show.window->sigPointer.dispatch({0, phase, at}); };
    show.loop.run(2.2_s);
    save(folder, "gallery-1");

    press(Pointer::Phase::down, {350, 510});
    show.loop.run(50_ms);
    save(folder, "gallery-2-pressed");
    press(Pointer::Phase::up, {350, 510});
    press(Pointer::Phase::down, {700, 560});
    for (double x = 700; x > 540; x -= 8) {
        press(Pointer::Phase::moved, {x, 560});
        show.loop.run(16_ms);
    }
    press(Pointer::Phase::up, {540, 560});
    show.loop.run(1_s);
    save(folder, "gallery-3-scrolled");
}

void open() {
    Show show(false);
    auto app = make<DesktopApp>(DeviceProfile::PHONE, show.window);
    show.loop.run();
}

}  // namespace

int main(int count, char** arguments) {
    try {
        if (count == 3 && arguments[1] == std::string_view("--shots"))
            takePictures(arguments[2]);
        else
            open();
    } catch (const std::exception& error) {
        std::cerr << "gallery: " << error.what() << "\n";
        return 1;
    }
}
