#pragma once
#include "common/utils/Addresses.hpp"
#include "runtime/core/Core.hpp"
#include "services/console/Connection.hpp"

// Proxies of the lobby's core that give access to the console, through its connection. They keep no copies: each
// call asks the console, and the records that they return are the console's own.

namespace kelo {

namespace mvcplugins {
struct NotesConsole {
    static constexpr rt::Note<Ref<Q9Error>> ERROR{"NotesConsole::ERROR"};  // every error of the console
};
}  // namespace mvcplugins

struct NotesPlatformData {
    static constexpr rt::Note<> PLATFORM_DATA_READY{"NotesPlatformData::PLATFORM_DATA_READY"};
    static constexpr rt::Note<Value> PLATFORM_STATE_UPATED{"NotesPlatformData::PLATFORM_STATE_UPATED"};
};

class ConsoleProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "ConsoleProxy";
    explicit ConsoleProxy(Ref<IQ9MobileConnection> connection) : console(std::move(connection)) {}
    void onRegister() override;

    const Ref<IQ9MobileConnection> console;

    void invokeRequest(Ref<Q9BaseRequest> request) const { console->invokeRequest(std::move(request)); }
    Ref<SessionVO> getPlayerSession() const { return console->session(); }
    String getExternalParameter(const std::string& name, String byDefault = {}) const;
    bool isDebug() const;

    // Nothing in the app calls these yet. They are for a game that a web page hosts.
    Ref<LocaleVO> getPlayerLocale() const { return console->locale(); }
    bool isFullScreen() const;

private:
    void handleConsoleError(Q9GameEvent& event);
};

// Base of commands that work for the player who is signed in. A logout ends such a command, and the sequence that it
// is a step of, without any notification.
class PlayerStep : public rt::Async<> {
protected:
    virtual void begin() = 0;

private:
    void run() final;
    void playerLeft(Q9GameEvent&) { endAll(); }
};

namespace mvcplugins {

class PlatformProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "PlatformProxy";
    explicit PlatformProxy(Ref<IQ9Connection> connection) : _connection(std::move(connection)) {}
    void onRegister() override;
    void reset();  // after a logout: waits for the next login

    Ref<Q9PlatformCurrentUserVO> currentUser() const { return _connection->currentUser(); }
    bool platformDiscoveryFailed() const { return _connection->platformDiscoveryFailed(); }
    List<Q9PlatformFriendVO> friendsWithAppInstalled() const;
    List<Q9PlatformInvitableFriendVO> friendsWithoutAppInstalled() const;
    // Nothing in the app calls these two yet.
    IQ9Connection::ById<Q9PlatformFriendVO> friendsWithAppInstalledById() const;
    IQ9Connection::ById<Q9PlatformInvitableFriendVO> friendsWithoutAppInstalledById() const;
    Ref<Q9PlatformFriendVO> getFriendOrNull(const std::string& platformProfileId) const;
    unsigned numFriendsWithAppInstalled() const { return unsigned(friendsWithAppInstalled().size()); }
    static unsigned getMaxFriendsPerRequest(const BrowserDetails& browser);

    List<Q9ViralActionVO> appRequests() const { return _connection->platformGetAppRequests(); }
    void addGarbageAppRequest(const Q9ViralActionVO& request);  // it has been handled and can be deleted
    void deleteAllGarbageAppRequests();

private:
    void awaitPlatform();
    void platformReady(Q9GameEvent&);
    void announce();
    void relayState(Q9GameEvent& event) { send(NotesPlatformData::PLATFORM_STATE_UPATED, event.data); }

    const Ref<IQ9Connection> _connection;
    rt::Id _announcement = 0;
    std::vector<std::string> _garbage;
};

}  // namespace mvcplugins

}  // namespace kelo
