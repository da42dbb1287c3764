#pragma once
#include "common/contracts/Lobby.hpp"
#include "services/console/LobbyService.hpp"

// Sends the lobby service events that tell how players use the app.

namespace kelo {

Ref<TrackedEvent> newTrackedEvent(String category, String action, std::vector<String> labels = {});

// `contract` is a TrackEventRequest, TrackEventsRequest, TrackSessionEventRequest or TrackSessionEventsRequest. The
// latter two are sent with the player's session.
class Q9BaseTrackingRequest final : public Q9BaseAMFRequest {
public:
    explicit Q9BaseTrackingRequest(const Ref<rt::Object>& contract);
    void invoke(rt::Core& console) override;
};

// Requests wait here until a player has signed in. Those that need the player's session wait only for the first
// player of a run: after a logout there is no player whom they could belong to, so they fail at once.
class AnalyticsProxy final : public ConsoleAMFServiceProxy {
public:
    static constexpr std::string_view NAME = "AnalyticsProxy";
    using ConsoleAMFServiceProxy::ConsoleAMFServiceProxy;
    void onRegister() override;

    void callRequest(const Ref<Q9BaseTrackingRequest>& request);
    void trackConsoleStart(const char* stage);
    bool tracksConsole() const;

private:
    void onSession(Q9GameEvent& event);

    std::vector<Ref<Q9BaseTrackingRequest>> _waiting;
    bool _hadPlayer = false;
};

// Tells that the player came by a friend's request or post. The body holds the launch parameters.
class TrackViralActionClickedCommand : public rt::Simple<Value> {
    void run(Value launchData) override;
};

}  // namespace kelo
