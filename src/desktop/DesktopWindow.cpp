#include "desktop/DesktopWindow.hpp"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <SDL_syswm.h>

#include <csignal>
#include <cstring>

#include "runtime/loop/Loop.hpp"

namespace rt {

namespace {

constexpr Ms EVENTS_READ_EVERY = 50_ms;  // when events don't wake the loop

[[noreturn]] void failBy(const std::string& what) {
    fail(0, what + ": " + SDL_GetError());
}

void (*s_wishToQuit)(int);  // SDL's handler, which asks the app to quit

// SDL handles SIGINT and SIGTERM by asking the app to quit. If the program hangs, a second signal ends it.
void endBySecondSignal() {
    for (int signal : {SIGINT, SIGTERM}) {
        const auto former = std::signal(signal, [](int signal) {
            s_wishToQuit(signal);
            std::signal(signal, endWithTrace);
        });
        if (former == SIG_IGN || former == SIG_DFL)  // SDL doesn't handle this signal: leave it alone
            std::signal(signal, former);
        else
            s_wishToQuit = former;
    }
}

// Starts the drivers of display and GPU with the first window. They are never stopped, because they are slow to start
// and some leak memory when they are unloaded. So the first window also decides whether a display is used.
void startVideo(bool offscreen) {
    if (SDL_WasInit(SDL_INIT_VIDEO)) return;
    if (offscreen) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // touches don't also arrive as mouse events
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) failBy("No display");
    if (!offscreen && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {  // SDL's last resort
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        fail(0, "No display");
    }

    endBySecondSignal();
    traceCrashes();
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // unused, but it would take a fifth of each frame's time
    SDL_GL_LoadLibrary(nullptr);
    SDL_StopTextInput();  // SDL starts it by itself on a desktop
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
    // Without a display nothing limits the frame rate, and frames would pile up in a slow driver. So wait until the
    // previous frame has been drawn.
    constexpr GLuint64 PATIENCE = 1'000'000'000;  // nanoseconds
    GLsync last = std::exchange(_handles->lastFrame, glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0));
    if (!last) return;
    glClientWaitSync(last, GL_SYNC_FLUSH_COMMANDS_BIT, PATIENCE);
    glDeleteSync(last);
}

// Software drivers and offscreen windows keep the content of the buffer. Other drivers don't guarantee this.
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
