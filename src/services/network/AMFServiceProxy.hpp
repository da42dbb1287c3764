#pragma once
#include "runtime/core/Core.hpp"
#include "services/console/ServiceDelegate.hpp"

// The lobby's way to the game service. How a call reaches the server, and its one end, is ServiceDelegate's affair; here
// trouble becomes news for the lobby, before the call completes.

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

    // It always completes. What the player must be told by then is told.
    void invoke(const Ref<ServiceDelegate>& call);

private:
    void ended(ServiceDelegate& call);
    void sessionRefreshed(Q9GameEvent& event);

    Ref<IQ9Connection> _connection;
    Ref<rt::Remoting> _remoting = rt::make<rt::Remoting>();
    bool _refreshHasFailed = false;  // and nobody was told
};

}  // namespace kelo
