#include "services/console/ConsoleProxy.hpp"

#include <climits>

#include "common/contracts/Q9Error.hpp"
#include "common/logger/Log.hpp"
#include "common/utils/Text.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/value/Number.hpp"
#include "services/platform/PlatformRecords.hpp"

namespace kelo {

void ConsoleProxy::onRegister() {
    console->events.add(Q9GameEvent::ERROR, this, &ConsoleProxy::handleConsoleError);
}

void ConsoleProxy::handleConsoleError(Q9GameEvent& event) {
    auto error = event.data.as<Q9Error>();
    if (!error) error = rt::make<Q9Error>(9090u, "Unknown error from console");
    send(mvcplugins::NotesConsole::ERROR, error);
}

String ConsoleProxy::getExternalParameter(const std::string& name, String byDefault) const {
    Value found = console->externalParameters()[name];
    if (!found.isAbsent()) return found.toText();
    logger<ConsoleProxy>().info("No externalParameter found for: " + name);
    return byDefault;
}

bool ConsoleProxy::isFullScreen() const {
    return StringUtils::toBoolean(getExternalParameter("fullscreen"));
}

bool ConsoleProxy::isDebug() const {
    return StringUtils::toBoolean(getExternalParameter("debug")) &&
           !StringUtils::toBoolean(getExternalParameter("productionDeployment"));
}

void PlayerStep::run() {
    core().proxy<ConsoleProxy>().console->events.add(Q9GameEvent::SESSION_RESET, this,
                                                     &PlayerStep::playerLeft);
    begin();
}

namespace mvcplugins {

// ---- When there is a platform

void PlatformProxy::onRegister() {
    awaitPlatform();
}

void PlatformProxy::reset() {
    end(std::exchange(_announcement, 0));
    _garbage.clear();
    awaitPlatform();
}

void PlatformProxy::awaitPlatform() {
    if (_connection->isPlatformReady())
        _announcement = rt::loop().after(this, 1_ms, &PlatformProxy::announce);
    else  // with the highest priority, so that this runs before the login's own listener
        _connection->events.add(Q9GameEvent::PLATFORM_READY, this, &PlatformProxy::platformReady, INT_MAX);
}

void PlatformProxy::platformReady(Q9GameEvent&) {
    _connection->events.remove(Q9GameEvent::PLATFORM_READY, this, &PlatformProxy::platformReady);
    announce();
}

void PlatformProxy::announce() {
    send(NotesPlatformData::PLATFORM_DATA_READY);
    _connection->events.add(Q9GameEvent::PLATFORM_STATE_UPDATED, this, &PlatformProxy::relayState);
}

// ---- The player's friends

List<Q9PlatformFriendVO> PlatformProxy::friendsWithAppInstalled() const {
    return _connection->platformGetAppUserFriends();
}

IQ9Connection::ById<Q9PlatformFriendVO> PlatformProxy::friendsWithAppInstalledById() const {
    return _connection->platformGetAppUserFriendsById();
}

List<Q9PlatformInvitableFriendVO> PlatformProxy::friendsWithoutAppInstalled() const {
    return _connection->platformGetNonAppUserFriends();
}

IQ9Connection::ById<Q9PlatformInvitableFriendVO> PlatformProxy::friendsWithoutAppInstalledById() const {
    return _connection->platformGetNonAppUserFriendsById();
}

Ref<Q9PlatformFriendVO> PlatformProxy::getFriendOrNull(const std::string& platformProfileId) const {
    for (const auto& player : friendsWithAppInstalled())
        if (player->platformProfileId == platformProfileId) return player;
    for (const auto& other : friendsWithoutAppInstalled())
        if (other->platformProfileId == platformProfileId) return other;
    return {};
}

unsigned PlatformProxy::getMaxFriendsPerRequest(const BrowserDetails& browser) {
    std::size_t at = browser.appVersion.find("MSIE ");
    bool isOld = browser.appName == "Microsoft Internet Explorer" && at != std::string::npos &&
                 rt::leadingInt(browser.appVersion.substr(at + 5)) < 8;
    return isOld ? 25 : 50;
}

// ---- What they sent

void PlatformProxy::addGarbageAppRequest(const Q9ViralActionVO& request) {
    _garbage.push_back(request.requestId);
}

void PlatformProxy::deleteAllGarbageAppRequests() {
    if (!_garbage.empty()) _connection->platformDeleteAppRequestIds(std::exchange(_garbage, {}));
}

}  // namespace mvcplugins

}  // namespace kelo
