#include "native/ToolsExtProxy.hpp"

#include "logger/Log.hpp"
#include "runtime/app/App.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/value/Number.hpp"

namespace kelo {

using rt::operator""_ms;

SignalStrength SignalStrength::fromNxToolsEvent(const NxToolsEvent& event) {
    SignalType type = event.subtype == NxToolsEvent::SUBTYPE_SIGNAL_STRENGTH_WIFI  ? SignalType::WIFI
                      : event.subtype == NxToolsEvent::SUBTYPE_SIGNAL_STRENGTH_GSM ? SignalType::GSM
                                                                                   : SignalType::UNKNOWN;
    return {rt::wrapped(rt::leadingInt(event.extraparam.text())), type};
}

void ToolsExtProxy::onRegister() {
    tools->events.add(NxToolsEvent::TYPE_SIGNAL_STRENGTH, this, &ToolsExtProxy::onSignalStrength);
    tools->registerForSignalStrength();

    const Logger& log = logger<ToolsExtProxy>();
    log.info("Tools Ext");
    log.info("\t\tgetUserPreferredCountryCode(): " + tools->getUserPreferredCountryCode());
    log.info("\t\tgetUserPreferredLanguageCode(): " + tools->getUserPreferredLanguageCode());
    log.info("\t\tgetDeviceManufacturer(): " + tools->getDeviceManufacturer());
    log.info("\t\tgetDeviceModel(): " + tools->getDeviceModel());
    log.info("\t\tgetDeviceProduct(): " + tools->getDeviceProduct());
}

void ToolsExtProxy::onSignalStrength(NxToolsEvent& event) {
    constexpr rt::Ms DEBOUNCE_TIME = 5000_ms;
    _lastSignal = SignalStrength::fromNxToolsEvent(event);
    if (_lastSignal.isOnline()) {
        end(std::exchange(_lossTimer, 0));
        return announceSignal();
    }
    if (_lossTimer) return;
    _lossTimer = rt::loop().after(this, DEBOUNCE_TIME, [this] {
        _lossTimer = 0;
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
