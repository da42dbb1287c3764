#pragma once
#include "runtime/net/Remoting.hpp"
#include "services/console/Request.hpp"

namespace kelo {

namespace console {
struct NotesConsole {
    static constexpr rt::Note<Ref<Q9Error>> CONSOLE_ERROR{"CONSOLE_ERROR"};
    static constexpr rt::Note<bool> Q9_SESSION_REFRESHED{"SESSION_REFRESHED"};  // false: it failed
    static constexpr rt::Note<> SESSION_RESET{"SESSION_RESET"};
};
}  // namespace console

struct GetAccountStatusError {
    enum Code : unsigned { FAULT = 110150, ACCOUNT_DISABLED, NET_CONNECTION_ERROR };
};

class Discovery;

// Owns the player's session. Connection.hpp explains the rules.
class DiscoveryServiceProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "DiscoveryServiceProxy";
    using TextMap = IQ9Connection::TextMap;

    explicit DiscoveryServiceProxy(Ref<rt::Remoting> lobbyService) : _lobbyService(std::move(lobbyService)) {}
    void onRegister() override;

    void refreshSession(Ref<RefreshSession> request = {});
    void resetSession();
    void setHostName(std::string hostName);

    const DiscoverResult& result() const { return *_result; }  // an empty one while nobody is signed in
    const TextMap& assetURLs() const { return _assetURLs; }

private:
    void discover();
    void ended(const Ref<DiscoverResult>& result, const Ref<Q9Error>& error);
    void take(const Ref<DiscoverResult>& result);
    void identifyPlayer();
    void connectLobbyService();
    std::string playerOfPlatform() const;  // the id by which the servers know the player of the platform

    Ref<rt::Remoting> _service = rt::make<rt::Remoting>(), _lobbyService;
    Ref<Discovery> _discovery;                  // null while none runs
    std::vector<Ref<RefreshSession>> _signIns;  // that wait for its outcome
    // Whose session this is, or is being opened. The servers may know the player by another id than the platform.
    struct {
        std::string idOnPlatform, idOnServers;
        bool isNobody() const { return idOnPlatform.empty(); }
        bool has(const std::string& id) const { return id == idOnPlatform || id == idOnServers; }
    } _player;
    Ref<DiscoverResult> _result = rt::make<DiscoverResult>();
    TextMap _assetURLs;
};

}  // namespace kelo
