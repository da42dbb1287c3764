#include "model/app/ApplicationStatus.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"

namespace kelo {

void ApplicationStatusProxy::onRegister() {
    rt::app().keepAwake(true);
}

void ApplicationStatusProxy::initActivationMonitoring() {
    rt::app().sigActivate.add(this, &ApplicationStatusProxy::activated);
    rt::app().sigDeactivate.add(this, &ApplicationStatusProxy::deactivated);
    rt::app().sigExiting.add(
        this, [this] { announce(NotesApplication::APPLICATION_EXITING, "ApplicationExitingEvent"); });
}

void ApplicationStatusProxy::activated() {
    end(std::exchange(_lockPoll, 0));
    announce(NotesApplication::APPLICATION_ACTIVATED, "ApplicationActivatedEvent");
}

void ApplicationStatusProxy::deactivated() {
    deactivatedState = coveredBy;
    end(std::exchange(_lockPoll, 0));
    announce(NotesApplication::APPLICATION_DEACTIVATED, "ApplicationDeactivatedEvent");
}

void ApplicationStatusProxy::monitorKindleLockedState() {
    constexpr rt::Ms PERIOD = 500_ms;
    end(_lockPoll);
    _lockPoll = rt::loop().every(this, PERIOD, [this] {
        if (!core().proxy<ToolsExtProxy>().tools->isDeviceLocked()) activated();
    });
}

void ApplicationStatusProxy::startUncaughtErrorMonitoring() {
    rt::loop().sigUncaught.add(this, [this](const std::exception_ptr& error, rt::Module* slot) {
        send(slot ? NotesApplication::UNCAUGHT_ERROR_FROM_SLOT : NotesApplication::UNCAUGHT_ERROR, error);
    });
}

void ApplicationStatusProxy::announce(const rt::Note<>& note, const char* logLine) {
    logger<ApplicationStatusProxy>().debug(logLine);
    send(note);
}

void ApplicationStatusProxy::setBootstrapState(BootstrapState state) {
    _bootstrapState = state;
    send(NotesApplication::BOOTSTRAP_STATE_CHANGED, state);
}

void ApplicationStatusProxy::setPurchaseState(PurchaseState state) {
    _purchaseState = state;
    send(NotesApplication::PURCHASE_STATE_CHANGED, state);
}

void ApplicationStatusProxy::storeLastProfileSyncronizationTime() {
    _lastSynchronisation = rt::loop().turnMs();
}

}  // namespace kelo
