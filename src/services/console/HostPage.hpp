#pragma once
#include "runtime/core/Core.hpp"
#include "runtime/loop/Loop.hpp"
#include "services/console/Connection.hpp"

// For a web page that hosts the game: its loading bar, and what it tells the game. The page registers these proxies; on a
// phone or tablet nobody does.

namespace kelo {

struct NotesLoadingProgress {
    static constexpr rt::Note<int> LOADER_PROGRESS{"NotesLoadingProgress::loaderProgress"};  // percent
    static constexpr rt::Note<> LOADER_SET_BARBER_POLE_STATE{
        "NotesLoadingProgress::loaderSetBarberPoleState"};
    static constexpr rt::Note<std::string> SET_LOADING_STATUS_MESSAGE{
        "NotesLoadingProgress::SET_LOADING_STATUS_MESSAGE"};
};

// The bar never goes back. Without "consoleBootstrapPercent" in the settings it shows the game's download alone; with it
// the console's start and the download share that part, and the game's own start fills the rest.
class LoadingProgressProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "LoadingProgressProxy";
    explicit LoadingProgressProxy(const Value& parameters);

    void setConsoleBootstrapProgress(double percent);
    void setGameBootstrapProgress(double percent);
    void setGameLoadProgress(double percent);
    void showingFatalError() { _hasFatalError = true; }  // the bar stands still from now on
    double progress() const { return _shown; }           // not-a-number: nobody knows

private:
    void show(double percent);
    void glideTo(double percent);
    void glide(rt::Ms elapsed);

    const double _consolePart;  // not-a-number: there is none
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
    void gameIsReady();  // what came before is told now

private:
    bool _isGameReady = false;
    std::vector<Ref<Q9ExternalNotification>> _deferred;
};

}  // namespace kelo
