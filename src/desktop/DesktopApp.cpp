#include "desktop/DesktopApp.hpp"

#include <SDL.h>

#include "runtime/loop/Loop.hpp"
#include "runtime/object/Log.hpp"

namespace rt {

namespace {

constexpr std::pair<SDL_Keycode, Key> KEYS[] = {
    {SDLK_RETURN, Key::enter}, {SDLK_KP_ENTER, Key::enter}, {SDLK_BACKSPACE, Key::backspace},
    {SDLK_DELETE, Key::erase}, {SDLK_LEFT, Key::left},      {SDLK_RIGHT, Key::right},
    {SDLK_HOME, Key::home},    {SDLK_END, Key::end},
};

std::string takeText(char* text) {
    std::string result = text ? text : "";
    SDL_free(text);
    return result;
}

// SDL calls this while it raises the event. The app must react at once: afterwards, a phone suspends the process.
int watch(void* user, SDL_Event* event) {
    App& app = *static_cast<App*>(user);
    bool window = event->type == SDL_WINDOWEVENT;
    if (event->type == SDL_APP_DIDENTERBACKGROUND ||
        (window && event->window.event == SDL_WINDOWEVENT_MINIMIZED))
        app.deactivate();
    if (event->type == SDL_APP_DIDENTERFOREGROUND ||
        (window && event->window.event == SDL_WINDOWEVENT_RESTORED))
        app.activate();
    return 0;
}

void handWindow(const SDL_WindowEvent& event, Window& window) {
    if (event.event == SDL_WINDOWEVENT_SIZE_CHANGED) window.sigResized.dispatch();
    if (event.event == SDL_WINDOWEVENT_EXPOSED) window.sigExposed.dispatch();
    if (event.event == SDL_WINDOWEVENT_FOCUS_LOST) window.sigFocusLost.dispatch();
}

void handMouse(Pointer::Phase phase, int x, int y, Window& window) {
    window.sigPointer.dispatch({0, phase, {double(x), double(y)}});
}

void handFinger(Pointer::Phase phase, const SDL_TouchFingerEvent& event, Window& window) {
    auto [width, height] = window.size();
    window.sigPointer.dispatch({int(event.fingerId) + 1, phase, {event.x * width, event.y * height}});
}

void handKey(const SDL_KeyboardEvent& event, App& app, Window& window) {
    SDL_Keycode key = event.keysym.sym;
    if (key == SDLK_AC_BACK || key == SDLK_ESCAPE) {
        if (!event.repeat) app.back();
        return;
    }
    if (key == SDLK_v && (event.keysym.mod & KMOD_CTRL)) return window.sigText.dispatch(app.clipboard());
    for (auto [code, known] : KEYS)
        if (code == key) window.sigKey.dispatch(known);
}

void hand(const SDL_Event& event, App& app, Window& window) {
    using Phase = Pointer::Phase;
    switch (event.type) {
        case SDL_QUIT: return app.exit();
        case SDL_WINDOWEVENT: return handWindow(event.window, window);
        case SDL_RENDER_DEVICE_RESET: return window.sigContextLost.dispatch();
        case SDL_KEYDOWN: return handKey(event.key, app, window);
        case SDL_TEXTINPUT: return window.sigText.dispatch(event.text.text);
        case SDL_TEXTEDITING: return window.sigComposing.dispatch(event.edit.text);
        case SDL_FINGERDOWN: return handFinger(Phase::down, event.tfinger, window);
        case SDL_FINGERMOTION: return handFinger(Phase::moved, event.tfinger, window);
        case SDL_FINGERUP: return handFinger(Phase::up, event.tfinger, window);
        case SDL_MOUSEMOTION: {
            bool pressed = event.motion.state & SDL_BUTTON_LMASK;
            return handMouse(pressed ? Phase::moved : Phase::hover, event.motion.x, event.motion.y, window);
        }
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.button != SDL_BUTTON_LEFT) return;
            return handMouse(event.type == SDL_MOUSEBUTTONDOWN ? Phase::down : Phase::up, event.button.x,
                             event.button.y, window);
    }
}

}  // namespace

DesktopApp::DesktopApp(DeviceProfile device, Ref<DesktopWindow> window)
    : App(std::move(device)), _window(std::move(window)) {}

void DesktopApp::init() {
    SDL_AddEventWatch(watch, static_cast<App*>(this));
    loop().sigTurn.add(this, &DesktopApp::readEvents);
    for (auto* change : {&sigActivate, &sigDeactivate}) change->add(this, [this] { keepAwake(_keepsAwake); });
}

void DesktopApp::onClose() {
    SDL_DelEventWatch(watch, static_cast<App*>(this));
}

void DesktopApp::readEvents() {
    for (SDL_Event event; SDL_PollEvent(&event);) hand(event, *this, *_window);
}

// As on a phone, only the app in the foreground keeps the screen on.
void DesktopApp::keepAwake(bool awake) {
    _keepsAwake = awake;
    isActive() && awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

void DesktopApp::setOrientation(Orientation orientation) {
    constexpr const char* NAMES[] = {"LandscapeLeft LandscapeRight", "LandscapeLeft", "LandscapeRight"};
    SDL_SetHint(SDL_HINT_ORIENTATIONS, NAMES[int(orientation)]);
}

std::string DesktopApp::clipboard() const {
    return takeText(SDL_GetClipboardText());
}

void DesktopApp::setClipboard(const std::string& text) {
    SDL_SetClipboardText(text.c_str());
}

void DesktopApp::alert(const std::string& message) {
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "", message.c_str(), nullptr);
}

void DesktopApp::launch(const std::string& wanted) {  // without a shell, which could run commands
    const bool isForStore = wanted.starts_with("market:") || wanted.starts_with("amzn:");
    const std::string& address = isForStore ? storePage : wanted;
    if (SDL_OpenURL(address.c_str())) log(Level::warning, "App", "No app opens " + rt::quoted(address));
}

void DesktopApp::leaveForeground() {
    _window->minimise();
}

}  // namespace rt
