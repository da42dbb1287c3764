#pragma once
#include "runtime/core/Core.hpp"
#include "services/console/ServiceDelegate.hpp"

// Sends the lobby's calls to the game service. ServiceDelegate does the work; this proxy tells the lobby about
// errors, with the notifications below, before the call completes.

namespace kelo {

struct NotesAMFService {
    static constexpr rt::Note<Ref<Q9Error>> FATAL_SERVICE_ERROR{"NotesAMFService::FATAL_SERVICE_ERROR"};
    static constexpr rt::Note<Ref<SessionVO>> SESSION_REFRESHED{"NotesAMFService::SESSION_REFRESHED"};
    static constexpr rt::Note<> INVALID_GAME_SPECIFICATION{"NotesAMFService::INVALID_GAME_SPECIFICATION"};
};

class AMFServiceProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "AMFServiceProxy";

    explicit AMFServiceProxy(Ref<IQ9Connection> connection) : _connection(std::move(connection)) {}
    void onRegister() override;

    void connect(const std::string& gateway);  // at each bootstrap

    // The call always ends with its sigComplete. By then the player has been told about an error, unless `isNeeded` is
    // false: the caller then asks again later. A refusal is only logged, in a line that begins with `complaint`.
    void invoke(const Ref<ServiceDelegate>& call, const std::string& complaint = {}, bool isNeeded = true);

private:
    void ended(ServiceDelegate& call, const std::string& complaint, bool isNeeded);
    void logRefusal(const ServiceDelegate& call, const std::string& complaint);
    void sessionRefreshed(Q9GameEvent& event);

    Ref<IQ9Connection> _connection;
    Ref<rt::Remoting> _remoting = rt::make<rt::Remoting>();
    std::string _lastRefusal;  // as logged; empty after a success
};

}  // namespace kelo
