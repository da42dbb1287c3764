#include "services/native/ToolsExtProxy.hpp"

#include "common/contracts/Lobby.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/SocialNotes.hpp"
#include "common/utils/Text.hpp"
#include "runtime/app/App.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/value/Number.hpp"

namespace kelo {

namespace {

Ref<TrackedEvent> readTracked(std::string_view text) {  // "category||action||label||label..."
    std::vector<String> parts;
    for (std::size_t at = 0; at != text.npos;) {
        std::size_t end = text.find("||", at);
        parts.push_back(text.substr(at, end - at));
        at = end == text.npos ? end : end + 2;
    }
    auto event = rt::make<TrackedEvent>();
    event->Category = parts[0];
    event->Action = parts.size() > 1 ? parts[1] : String("");
    event->Labels =
        std::vector<String>(parts.begin() + std::min<std::ptrdiff_t>(parts.size(), 2), parts.end());
    return event;
}

}  // namespace

SignalStrength SignalStrength::fromNxToolsEvent(const NxToolsEvent& event) {
    SignalType type = event.subtype == NxToolsEvent::SUBTYPE_SIGNAL_STRENGTH_WIFI  ? SignalType::WIFI
                      : event.subtype == NxToolsEvent::SUBTYPE_SIGNAL_STRENGTH_GSM ? SignalType::GSM
                                                                                   : SignalType::UNKNOWN;
    return {rt::wrapped(rt::leadingInt(event.extraparam.text())), type};
}

void ToolsExtProxy::onRegister() {
    tools->events.add(NxToolsEvent::TYPE_TRACK_EVENT, this, &ToolsExtProxy::track<TrackEventRequest>);
    tools->events.add(NxToolsEvent::TYPE_TRACK_SESSION_EVENT, this,
                      &ToolsExtProxy::track<TrackSessionEventRequest>);
    tools->events.add(NxToolsEvent::TYPE_SIGNAL_STRENGTH, this, &ToolsExtProxy::onSignalStrength);
    tools->registerForSignalStrength();
}

template <class Request>
void ToolsExtProxy::track(NxToolsEvent& event) {
    const std::string& text = event.extraparam.text();
    if (StringUtils::isEmpty(text))
        return logger<ToolsExtProxy>().warning("Not tracking event as " + (text.empty() ? "[null]" : text) +
                                               " is not a valid value");
    auto request = rt::make<Request>();
    request->Event = readTracked(text);
    send(NotesKeloAnalytics::TRACK_ANALYTICS_EVENT, request);
}

void ToolsExtProxy::onSignalStrength(NxToolsEvent& event) {
    constexpr rt::Ms DEBOUNCE_TIME = 5000_ms;
    _lastSignal = SignalStrength::fromNxToolsEvent(event);
    if (_lastSignal.isOnline()) {
        _loss = nullptr;
        return announceSignal();
    }
    if (_loss) return;
    _loss = Timeout::after(this, DEBOUNCE_TIME, [this] {
        _loss = nullptr;
        announceSignal();
    });
}

bool ToolsExtProxy::isAndroidDevice() const {
    String store = tools->getPlatformName();
    return store == ToolsInterface::AMAZON_APP_STORE || store == ToolsInterface::GOOGLE_PLAY_STORE;
}

std::string ToolsExtProxy::deviceDescription() const {
    const String product = tools->getDeviceProduct(), model = tools->getDeviceModel();
    std::string text = "[Prod: " + product + "]";
    if (model != product) text += "[Model: " + model + "]";
    return text + "[Man: " + tools->getDeviceManufacturer() + "][OS: " + rt::app().device.system + "]";
}

}  // namespace kelo
