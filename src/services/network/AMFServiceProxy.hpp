#pragma once
#include "runtime/core/Core.hpp"
#include "services/console/ServerCall.hpp"
#include "services/network/ServiceDelegate.hpp"

// The lobby's way to the game service. How a call reaches the server, and its one end, is ServerCall's affair; here an
// end becomes news for the lobby.

namespace kelo {

struct NotesAMFService {
    static constexpr rt::Note<Ref<Q9Error>> FATAL_SERVICE_ERROR{"NotesAMFService::FATAL_SERVICE_ERROR"};
    static constexpr rt::Note<Ref<Q9Error>> SESSION_REFRESH_FAILED{"NotesAMFService::SESSION_REFRESH_FAILED"};
    static constexpr rt::Note<Ref<SessionVO>> SESSION_REFRESHED{"NotesAMFService::SESSION_REFRESHED"};
    static constexpr rt::Note<> INVALID_GAME_SPECIFICATION{"NotesAMFService::INVALID_GAME_SPECIFICATION"};
};

class AMFServiceProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "AMFServiceProxy";

    explicit AMFServiceProxy(Ref<IQ9Connection> connection) : _connection(std::move(connection)) {}
    void onRegister() override;

    void connect(const std::string& gateway);  // each bootstrap does

    // The delegate completes when there is an answer, a refusal too, and as failed when its player has left. Other
    // trouble is told by FATAL_SERVICE_ERROR alone.
    void invoke(const Ref<ServiceDelegate>& delegate);

private:
    bool isOfThisPlayer(const ServiceDelegate& delegate) const;
    void ended(ServiceDelegate& delegate, ServerCall& call);
    void sessionRefreshed(Q9GameEvent& event);
    void sessionReset(Q9GameEvent&) { _sessions.clear(); }

    Ref<IQ9Connection> _connection;
    Ref<rt::Remoting> _remoting = rt::make<rt::Remoting>();
    std::vector<Ref<SessionVO>> _sessions;  // of this player
    bool _refreshHasFailed = false;         // and nobody was told
};

}  // namespace kelo
