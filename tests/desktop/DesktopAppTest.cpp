#include "desktop/DesktopApp.hpp"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <csignal>
#include <cstring>
#include <sstream>

#include "kit/World.hpp"

using namespace rt;

namespace {

struct Listener : Object {};

struct DesktopAppTest : testing::Test {
    template <class Fill>
    void push(SDL_EventType type, Fill fill) {
        SDL_Event event{};
        event.type = type;
        fill(event);
        SDL_PushEvent(&event);
    }
    void move(int x, int y, Uint32 buttons) {
        push(SDL_MOUSEMOTION, [=](SDL_Event& event) {
            event.motion.x = x;
            event.motion.y = y;
            event.motion.state = buttons;
        });
    }
    void click(SDL_EventType type, int x, int y, Uint8 button = SDL_BUTTON_LEFT) {
        push(type, [=](SDL_Event& event) {
            event.button.x = x;
            event.button.y = y;
            event.button.button = button;
        });
    }
    void press(SDL_Keycode key, Uint16 modifier = KMOD_NONE) {
        push(SDL_KEYDOWN, [=](SDL_Event& event) {
            event.key.keysym.sym = key;
            event.key.keysym.mod = modifier;
        });
    }
    void change(SDL_WindowEventID what) {
        push(SDL_WINDOWEVENT, [=](SDL_Event& event) { event.window.event = what; });
    }

    kit::World world;
    std::string heard;
    Ref<DesktopWindow> window =
        make<DesktopWindow>(DesktopWindow::Look{.size = {320, 200}, .offscreen = true});
    Ref<DesktopApp> app = make<DesktopApp>(DeviceProfile::PHONE, window);
    Ref<Listener> listener = make<Listener>();
};

}  // namespace

TEST_F(DesktopAppTest, TheOffscreenWindowDraws) {
    EXPECT_EQ(window->size(), (Size{320, 200}));
    glClearColor(1, 0.5, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    std::uint8_t pixel[4];
    glReadPixels(319, 199, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
    EXPECT_EQ(pixel[0], 255);
    EXPECT_NEAR(pixel[1], 128, 1);
    window->present();
}

TEST_F(DesktopAppTest, HandsInputOnAsPlainRecords) {
    window->sigPointer.add(listener.get(), [this](const Pointer& pointer) {
        constexpr const char* PHASES[] = {"hover", "down", "moved", "up"};
        std::ostringstream line;
        line << pointer.id << PHASES[int(pointer.phase)] << pointer.position.x << "," << pointer.position.y
             << " ";
        heard += line.str();
    });
    window->sigText.add(listener.get(), [this](const std::string& text) { heard += "'" + text + "' "; });
    window->sigKey.add(listener.get(), [this](Key key) { heard += key == Key::enter ? "enter " : "other "; });

    move(5, 6, 0);
    click(SDL_MOUSEBUTTONDOWN, 5, 6);
    move(7, 8, SDL_BUTTON_LMASK);
    click(SDL_MOUSEBUTTONDOWN, 7, 8, SDL_BUTTON_RIGHT);
    click(SDL_MOUSEBUTTONUP, 7, 8);
    push(SDL_FINGERDOWN, [](SDL_Event& event) { event.tfinger.x = event.tfinger.y = 0.5; });
    push(SDL_TEXTINPUT, [](SDL_Event& event) { std::strcpy(event.text.text, "ü"); });
    app->setClipboard("pasted");
    press(SDLK_v, KMOD_LCTRL);
    press(SDLK_RETURN);
    press(SDLK_F1);
    world.run(1_ms);
    EXPECT_EQ(heard, "0hover5,6 0down5,6 0moved7,8 0up7,8 1down160,100 'ü' 'pasted' enter ");
}

TEST_F(DesktopAppTest, TheBackgroundBeginsWithinTheEventAndFocusDoesNotMatter) {
    app->sigDeactivate.add(listener.get(), [this] { heard += "deactivate "; });
    app->sigActivate.add(listener.get(), [this] { heard += "activate "; });
    app->keepAwake(true);
    change(SDL_WINDOWEVENT_FOCUS_LOST);
    EXPECT_EQ(heard, "");
    change(SDL_WINDOWEVENT_MINIMIZED);
    EXPECT_EQ(heard, "deactivate ") << "on phones no further turn would come";
    EXPECT_TRUE(SDL_IsScreenSaverEnabled()) << "an app that nobody sees keeps no screen on";
    change(SDL_WINDOWEVENT_RESTORED);
    EXPECT_EQ(heard, "deactivate activate ");
    EXPECT_FALSE(SDL_IsScreenSaverEnabled());
}

TEST_F(DesktopAppTest, ASecondSignalEndsAProgramThatHangs) {
    const auto hang = [] {
        raise(SIGTERM);
        raise(SIGTERM);
    };
    EXPECT_EXIT(hang(), testing::KilledBySignal(SIGTERM), "Terminated.*ASecondSignal");
    EXPECT_EXIT(std::abort(), testing::KilledBySignal(SIGABRT), "Aborted.*ASecondSignal");
}
