#pragma once
#include "runtime/core/Core.hpp"
#include "runtime/loop/Loop.hpp"
#include "services/console/Connection.hpp"

// For a web page that hosts the game: its loading bar, and its messages to the game. Such a page would register
// these proxies; the app for phones and tablets doesn't.

namespace kelo {

struct NotesLoadingProgress {
    static constexpr rt::Note<int> LOADER_PROGRESS{"NotesLoadingProgress::loaderProgress"};  // percent
    static constexpr rt::Note<> LOADER_SET_BARBER_POLE_STATE{
        "NotesLoadingProgress::loaderSetBarberPoleState"};
    static constexpr rt::Note<std::string> SET_LOADING_STATUS_MESSAGE{
        "NotesLoadingProgress::SET_LOADING_STATUS_MESSAGE"};
};

// The bar never moves back. The setting "consoleBootstrapPercent" says which part of it the console's start and the
// game's download fill; the game's own start fills the rest. Without the setting the bar shows only the download.
class LoadingProgressProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "LoadingProgressProxy";
    explicit LoadingProgressProxy(const Value& parameters);

    void setConsoleBootstrapProgress(double percent);
    void setGameBootstrapProgress(double percent);
    void setGameLoadProgress(double percent);
    void showingFatalError() { _hasFatalError = true; }  // the bar stands still from now on
    double progress() const { return _shown; }           // in percent; NaN: unknown

private:
    void show(double percent);
    void glideTo(double percent);
    void glide(rt::Ms elapsed);

    const double _consolePart;  // in percent; NaN: the setting is missing
    double _target = 0, _loadBegan = -1;
    double _shown = std::numeric_limits<double>::quiet_NaN();
    bool _hasFatalError = false;
};

struct Q9ExternalNotification : rt::Object {
    Q9ExternalNotification(std::string name, Value body) : name(std::move(name)), body(std::move(body)) {}
    const std::string name;
    const Value body;
    std::string toString() const { return "[Q9ExternalNotification name=" + name + "]"; }
};

class ExternalNotificationProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "ExternalNotificationProxy";
    static constexpr rt::Note<Ref<Q9ExternalNotification>> RELAY_EXTERNAL_NOTIFICATION{
        "RELAY_EXTERNAL_NOTIFICATION"};

    void notifyExternalCommunication(const std::string& name, const std::string& serializedBody);
    void gameIsReady();  // passes on the notifications that came before

private:
    bool _isGameReady = false;
    std::vector<Ref<Q9ExternalNotification>> _deferred;
};

}  // namespace kelo
