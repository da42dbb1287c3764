/*
 * Sends tracking events to the analytics service and holds them back until there is a session. A
 * Q9BaseTrackingRequest wraps a contract and, when invoked, goes to AnalyticsProxy::callRequest(),
 * which either passes it on or queues it. Successful session events send the queue through the
 * same method again. The console's own events, for its start and for clicked viral actions, take
 * this path too, but only if the configuration turns them on.
 */
#include "services/console/Analytics.hpp"

#include "runtime/record/Types.hpp"
#include "runtime/value/Number.hpp"
#include "services/console/Configuration.hpp"
#include "services/console/ViralActions.hpp"
#include "services/platform/PlatformProxy.hpp"

namespace kelo {

using rt::make;

Ref<TrackedEvent> newTrackedEvent(String category, String action, std::vector<String> labels) {
    auto event = make<TrackedEvent>();
    event->Category = std::move(category);
    event->Action = std::move(action);
    event->Labels = std::move(labels);
    return event;
}

static std::string operationOf(const rt::Object& contract) {  // "TrackEvent" takes a "TrackEventRequest"
    const std::string& name = rt::types().of(contract).alias;
    // A name without "Request" is kept whole, since rfind() then gives npos.
    return name.substr(0, name.rfind("Request"));
}

// The contract must not be null; the operation's name is derived from its type.
Q9BaseTrackingRequest::Q9BaseTrackingRequest(const Ref<rt::Object>& contract)
    : Q9BaseAMFRequest(operationOf(*contract), contract) {}

void Q9BaseTrackingRequest::invoke(rt::Core& console) {
    console.proxy<AnalyticsProxy>().callRequest(Ref<Q9BaseTrackingRequest>(this));
}

// ---- The way to the service

void AnalyticsProxy::onRegister() {
    // A refreshed and a reset session have the same effect on the queue, hence one handler.
    _connection->events.add(Q9GameEvent::SESSION_REFRESHED, this, &AnalyticsProxy::onSession);
    _connection->events.add(Q9GameEvent::SESSION_RESET, this, &AnalyticsProxy::onSession);
}

// Without a session, a request whose contract is a BaseRequest waits only until the first
// successful session event; later it is passed on regardless. Other contracts wait whenever there
// is no session.
void AnalyticsProxy::callRequest(const Ref<Q9BaseTrackingRequest>& request) {
    bool isInPlayersName = bool(request->request.as<BaseRequest>());
    if (_connection->session() || (isInPlayersName && _hadPlayer))
        ConsoleAMFServiceProxy::callRequest(request);  // fails at once when no player is signed in
    else
        _waiting.push_back(request);
}

void AnalyticsProxy::onSession(Q9GameEvent& event) {
    // A failed attempt leaves the queue untouched for the next event.
    if (!event.success) return;
    _hadPlayer = true;
    // The queue is emptied before the loop, because callRequest() may push a request back into it,
    // which would invalidate an iteration over `_waiting` itself.
    for (auto& request : std::exchange(_waiting, {})) callRequest(request);
}

// ---- What the console tracks itself

bool AnalyticsProxy::tracksConsole() const {
    return core().proxy<ConfigurationProxy>().isOn("keloConsoleTracking");
}

void AnalyticsProxy::trackConsoleStart(const char* stage) {
    if (!tracksConsole()) return;
    auto& settings = core().proxy<ConfigurationProxy>();
    // Whole milliseconds since the startup time that was passed in: 10500.7 - 9000 is 1500.7 and
    // is sent as "1500".
    double elapsed = std::floor(rt::wallMs() / 1_ms - settings.externalParameters["startupTime"].toReal());
    auto contract = make<TrackEventRequest>();
    contract->Event =
        newTrackedEvent("CONSOLE", "STARTUP", {stage, settings.version(), rt::numberText(elapsed)});
    callRequest(make<Q9BaseTrackingRequest>(contract));
}

void TrackViralActionClickedCommand::run(Value launchData) {
    auto& analytics = core().proxy<AnalyticsProxy>();
    auto& platform = core().proxy<console::PlatformProxy>();
    if (!analytics.tracksConsole()) return;

    std::map<std::string, std::string> parameters;
    // A value without a text form, such as null, becomes an empty parameter. Launch data that is
    // no map has no members and gives no parameters.
    for (const Value::Member& each : launchData.members()) parameters[each.key] = each.value.toText();
    LaunchParameters launch(std::move(parameters));
    ViralActionsModel viral{launch, platform.appRequests()};
    std::vector<Ref<Q9ViralActionVO>> actions = viral.getConvertedRequests();
    // The stream post, if there is one, is counted as one more action after the requests.
    if (auto post = viral.getConvertedStreamPost()) actions.push_back(post);
    // Without actions no request is made, so no empty event list is sent.
    if (actions.empty()) return;

    using PlatformId::platformIdToKeloProfileId;
    // One event for each action, labelled with the request, its sender and the current player in
    // this order; all travel in a single request.
    std::vector<Ref<TrackedEvent>> events;
    for (auto& action : actions)
        events.push_back(
            newTrackedEvent("Viral", "Clicked",
                            {action->requestId, platformIdToKeloProfileId(action->senderPlatformId),
                             platformIdToKeloProfileId(platform.currentUser()->platformProfileId)}));
    auto contract = make<TrackSessionEventsRequest>();
    contract->Events = std::move(events);
    analytics.callRequest(make<Q9BaseTrackingRequest>(contract));
}

}  // namespace kelo
