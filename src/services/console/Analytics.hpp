#pragma once
#include "common/contracts/Lobby.hpp"
#include "services/console/LobbyService.hpp"

// What the lobby service is to know of the player's way through the app.

namespace kelo {

Ref<TrackedEvent> newTrackedEvent(String category, String action, std::vector<String> labels = {});

// Made of a TrackEventRequest, TrackEventsRequest, TrackSessionEventRequest or TrackSessionEventsRequest; the latter two
// go in the player's name.
class Q9BaseTrackingRequest final : public Q9BaseAMFRequest {
public:
    explicit Q9BaseTrackingRequest(const Ref<rt::Object>& contract);
    void invoke(rt::Core& console) override;
};

// Requests wait here until somebody has signed in. Those in the player's name wait only for the first one of a run: what
// comes after a player has left is nobody's.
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

class TrackViralActionClickedCommand : public rt::Simple<Value> {  // with new launch parameters
    void run(Value launchData) override;
};

}  // namespace kelo
