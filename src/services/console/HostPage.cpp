#include "services/console/HostPage.hpp"

#include "common/logger/Log.hpp"
#include "runtime/value/Json.hpp"

namespace kelo {

static constexpr double NOBODY_KNOWS = std::numeric_limits<double>::quiet_NaN();

// ---- The loading bar

LoadingProgressProxy::LoadingProgressProxy(const Value& parameters)
    : _consolePart(parameters["consoleBootstrapPercent"].toReal()) {}

void LoadingProgressProxy::setConsoleBootstrapProgress(double percent) {
    if (std::isnan(_consolePart)) return show(NOBODY_KNOWS);
    glideTo(std::min(percent, _consolePart));
}

void LoadingProgressProxy::setGameBootstrapProgress(double percent) {
    if (std::isnan(_consolePart)) return show(NOBODY_KNOWS);
    glideTo(_consolePart + (100 - _consolePart) * percent / 100);
}

void LoadingProgressProxy::setGameLoadProgress(double percent) {
    if (std::isnan(_consolePart)) return show(percent < 100 ? percent : NOBODY_KNOWS);
    if (_loadBegan < 0) _loadBegan = _target;
    _target = _loadBegan + (_consolePart - _loadBegan) * percent / 100;
    show(_target);
}

void LoadingProgressProxy::glideTo(double percent) {
    _target = std::max(_target, percent);
    rt::loop().sigFrame.add(this, &LoadingProgressProxy::glide);
}

void LoadingProgressProxy::glide(rt::Ms elapsed) {
    constexpr double PERCENT_PER_SECOND = 5;
    show(std::min((std::isnan(_shown) ? 0 : _shown) + PERCENT_PER_SECOND * (elapsed / 1_s), _target));
    if (_shown >= _target) rt::loop().sigFrame.remove(this, &LoadingProgressProxy::glide);
}

void LoadingProgressProxy::show(double percent) {
    _shown = std::isnan(percent) || std::isnan(_shown) ? percent : std::max(_shown, percent);
    if (_hasFatalError) return;
    if (!std::isnan(_shown)) return send(NotesLoadingProgress::LOADER_PROGRESS, int(_shown));
    send(NotesLoadingProgress::SET_LOADING_STATUS_MESSAGE, "");
    send(NotesLoadingProgress::LOADER_SET_BARBER_POLE_STATE);
}

// ---- What the page tells

void ExternalNotificationProxy::notifyExternalCommunication(const std::string& name,
                                                            const std::string& serializedBody) {
    Value body = nullptr;
    try {
        if (!serializedBody.empty()) body = rt::json::parse(serializedBody);
    } catch (const rt::Error&) {
        return logger<ExternalNotificationProxy>().error(
            "Failed to deserialize External Notification Body. name: " + name);
    }
    _deferred.push_back(rt::make<Q9ExternalNotification>(name, body));
    if (_isGameReady) gameIsReady();
}

void ExternalNotificationProxy::gameIsReady() {
    _isGameReady = true;
    for (auto& notification : std::exchange(_deferred, {})) {
        logger<ExternalNotificationProxy>().debug("Relaying ExternalNotification: " +
                                                  notification->toString());
        send(RELAY_EXTERNAL_NOTIFICATION, notification);
    }
}

}  // namespace kelo
