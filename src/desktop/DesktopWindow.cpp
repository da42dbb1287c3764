#include "desktop/DesktopWindow.hpp"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <SDL_syswm.h>

#include <csignal>
#include <cstring>

#include "runtime/loop/Loop.hpp"

namespace rt {

namespace {

constexpr Ms EVENTS_READ_EVERY = 50_ms;  // where they don't wake the loop

[[noreturn]] void failBy(const std::string& what) {
    fail(0, what + ": " + SDL_GetError());
}

// The drivers of screen and GPU stay for good: with every window anew they would be slow to start, and some
// leak when they are unloaded. The first window decides whether there is a screen.
void (*s_wishToQuit)(int);  // SDL's part

// A signal is a wish to quit, which a program that hangs never hears. A second one ends it at once.
void endBySecondSignal() {
    for (int signal : {SIGINT, SIGTERM}) {
        const auto former = std::signal(signal, [](int signal) {
            s_wishToQuit(signal);
            std::signal(signal, SIG_DFL);
        });
        if (former == SIG_IGN || former == SIG_DFL)  // who started the program wants it so
            std::signal(signal, former);
        else
            s_wishToQuit = former;
    }
}

void startVideo(bool offscreen) {
    if (SDL_WasInit(SDL_INIT_VIDEO)) return;
    if (offscreen) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // fingers come as fingers only
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) failBy("No display");
    if (!offscreen && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {  // its last resort
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        fail(0, "No display");
    }

    endBySecondSignal();
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // unused, yet it would cost a fifth of each frame
    SDL_GL_LoadLibrary(nullptr);
    SDL_StopTextInput();  // on a desktop it is on from the start
}

Size fitted(Size size) {
    constexpr int TITLE_BAR = 40;
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(0, &room)) return size;
    double scale = std::min({1., room.w / size.width, (room.h - TITLE_BAR) / size.height});
    return {std::floor(size.width * scale), std::floor(size.height * scale)};
}

}  // namespace

struct DesktopWindow::Handles {
    ~Handles();

    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    SDL_Cursor* cursor = nullptr;
    bool isOffscreen = false, isLasting = false;
    GLsync lastFrame = nullptr;
};

DesktopWindow::Handles::~Handles() {
    if (cursor) SDL_FreeCursor(cursor);
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
}

DesktopWindow::DesktopWindow(const Look& look) : _handles(new Handles) {
    startVideo(look.offscreen);
    _handles->isOffscreen = look.offscreen;
    auto [width, height] = look.offscreen ? look.size : fitted(look.size);
    _handles->window = SDL_CreateWindow(look.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                        int(width), int(height), SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
    if (!_handles->window) failBy("No window");
    _handles->context = SDL_GL_CreateContext(_handles->window);
    if (!_handles->context) failBy("No OpenGL ES 3");
    const auto* driver = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    _handles->isLasting = look.offscreen || (driver && std::strstr(driver, "llvmpipe"));
    SDL_GL_SetSwapInterval(1);
    if (!look.offscreen && connection() < 0) loop().every(this, EVENTS_READ_EVERY, [] {});
}

DesktopWindow::~DesktopWindow() = default;

Size DesktopWindow::size() const {
    int width, height;
    SDL_GetWindowSize(_handles->window, &width, &height);
    return {double(width), double(height)};
}

void DesktopWindow::present() {
    if (std::exchange(_isOpening, false)) SDL_ShowWindow(_handles->window);
    SDL_GL_SwapWindow(_handles->window);
    if (!_handles->isOffscreen) return;
    // Without a screen nothing else holds the app back, and its frames would pile up in a slow driver.
    constexpr GLuint64 PATIENCE = 1'000'000'000;  // nanoseconds
    GLsync last = std::exchange(_handles->lastFrame, glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0));
    if (!last) return;
    glClientWaitSync(last, GL_SYNC_FLUSH_COMMANDS_BIT, PATIENCE);
    glDeleteSync(last);
}

// What is drawn in software or offscreen stays where it is; other drivers promise nothing.
int DesktopWindow::bufferAge() const {
    return _handles->isLasting ? 1 : 0;
}

void DesktopWindow::minimise() {
    SDL_MinimizeWindow(_handles->window);
}

void DesktopWindow::setCursor(Cursor cursor) {
    SDL_Cursor* old = std::exchange(
        _handles->cursor,
        SDL_CreateSystemCursor(cursor == Cursor::hand ? SDL_SYSTEM_CURSOR_HAND : SDL_SYSTEM_CURSOR_ARROW));
    SDL_SetCursor(_handles->cursor);
    if (old) SDL_FreeCursor(old);
}

int DesktopWindow::connection() const {
    SDL_SysWMinfo system;
    SDL_VERSION(&system.version);
    if (!SDL_GetWindowWMInfo(_handles->window, &system)) return -1;
    return system.subsystem == SDL_SYSWM_X11 ? ConnectionNumber(system.info.x11.display) : -1;
}

void DesktopWindow::startTextInput(const Rect& field) {
    SDL_Rect place{int(field.x), int(field.y), int(field.width), int(field.height)};
    SDL_SetTextInputRect(&place);
    SDL_StartTextInput();
    if (!_composing) _composing = loop().every(this, EVENTS_READ_EVERY, [] {});
}

void DesktopWindow::stopTextInput() {
    SDL_StopTextInput();
    end(std::exchange(_composing, 0));
}

}  // namespace rt
