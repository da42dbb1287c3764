#include "services/platform/PlatformProxy.hpp"

#include "common/logger/Log.hpp"

namespace kelo::console {

// Drops an answer that comes after a reset or another login, since it belongs to a player who has left.
template <class F>
auto PlatformProxy::whileCurrent(F take) {
    return [this, login = _login, take](const auto&... answer) {
        if (login == _login) take(answer...);
    };
}

// ---- Login

void PlatformProxy::leave() {
    ++_login;
    for (auto& [number, done] : std::exchange(_questions, {}))
        done({}, rt::make<Q9Error>(Q9Error::GET_SESSION_FAULT, "The player has left"));
}

void PlatformProxy::initialise(Ref<IPlatformAPI> api) {
    leave();
    _nextApi = std::move(api);
    if (!_api) _api = _nextApi;  // the former one can still renew the session until the next is ready
    _lacksPlayers = _lacksOthers = false;
    auto goOn = [this](const Ref<Q9Error>& error) {
        if (error)
            return send(NotesPlatform::PLATFORM_ERROR,
                        rt::make<Q9Error>(Q9Error::PLATFORM_GET_INITIAL_DATA_ERROR, error->text(), error));
        requestInitialData();
    };
    _nextApi->initialise(configuration, {this, whileCurrent(goOn)});
}

void PlatformProxy::requestInitialData() {
    auto service = rt::make<InitialPlatformDataService>();
    service->sigNonFatalError.add(this, whileCurrent([this](const Ref<Q9Error>&) { _lacksPlayers = true; }));
    service->sigComplete.add(
        this, whileCurrent([this](const InitialPlatformDataVO& data) { setRequiredPlatformData(data); }));
    service->requestInitialData(*_nextApi);
}

void PlatformProxy::setRequiredPlatformData(const InitialPlatformDataVO& data) {
    auto finish = [this, data](const InvitableFriends& friends, const Ref<Q9Error>& error) {
        if (error) logger<PlatformProxy>().error(error->text());
        _lacksOthers = bool(error);
        // All at once, since the former player may need the session until now.
        _api = _nextApi;
        _currentUser = data.user;
        _currentUser->tokenForBusiness = data.tokenForBusiness;
        _appUsers = data.appUsers;
        _appRequests = data.appRequests;
        _invitableFriends = friends;
        _isReady = true;
        send(NotesPlatform::PLATFORM_READY, _api->outcome());
    };
    _nextApi->getNonAppUserFriends({}, {this, whileCurrent(finish)});
}

void PlatformProxy::reset() {
    _api = _nextApi = nullptr;
    _isReady = false;
    _currentUser = nullptr;
    _appUsers.clear();
    _invitableFriends.clear();
    _appRequests.clear();
    leave();
}

// ---- Later news

PlatformProxy::Answered PlatformProxy::untilLogout(Answered done) {
    const int number = ++_lastQuestion;
    _questions[number] = std::move(done);
    return {this, [this, number](const Value& answer, const Ref<Q9Error>& error) {
                if (auto question = _questions.extract(number)) question.mapped()(answer, error);
            }};
}

template <class T>
auto PlatformProxy::refreshed(List<T>& list, Answered done, bool* isLacking) {
    auto take = [&list, isLacking, done = untilLogout(std::move(done))](const List<T>& found,
                                                                        const Ref<Q9Error>& error) {
        if (isLacking) *isLacking = bool(error);
        if (!error) list = found;
        done({}, error);
    };
    return whileCurrent(take);
}

void PlatformProxy::refreshAppUserFriends(Answered done) {
    _api->getAppUserFriends({this, refreshed(_appUsers, std::move(done), &_lacksPlayers)});
}

void PlatformProxy::refreshNonAppUserFriends(const std::vector<std::string>& excludedIds, Answered done) {
    _api->getNonAppUserFriends(excludedIds,
                               {this, refreshed(_invitableFriends, std::move(done), &_lacksOthers)});
}

void PlatformProxy::refreshAppRequests(Answered done) {
    _api->getAppRequests({this, refreshed(_appRequests, std::move(done))});
}

void PlatformProxy::refreshPlatformState(const Value& launchData) {
    for (const Value::Member& each : launchData.members()) configuration.set(each.key, each.value);
    auto take = [this, launchData](const ViralActions& requests, const Ref<Q9Error>& error) {
        if (!error) _appRequests = requests;
        if (error) logger<PlatformProxy>().warning("Failed to update platform state");
        send(NotesPlatform::PLATFORM_STATE_UPDATE, launchData);
    };
    _api->getAppRequests({this, whileCurrent(take)});
}

}  // namespace kelo::console
