#include "services/platform/FacebookMobileAPI.hpp"

#include "common/logger/Log.hpp"
#include "common/utils/Checks.hpp"
#include "runtime/net/Address.hpp"
#include "runtime/value/Json.hpp"
#include "services/platform/FacebookAppRequests.hpp"

namespace kelo {

using rt::make;

// ---- Dialogs

void FacebookDialogs::open(std::function<void()> show, Done done) {
    _dialogs.push_back({std::move(show), std::move(done)});
    if (_dialogs.size() == 1) _dialogs.front().show();
}

void FacebookDialogs::answered(NxFacebookEvent& event) {
    const bool isDone = event.subtype == NxFacebookEvent::SUBTYPE_SUCCESS;
    if (_dialogs.empty() || (!isDone && event.subtype != NxFacebookEvent::SUBTYPE_ERROR)) return;
    const Done done = std::move(_dialogs.front().done);
    _dialogs.pop_front();
    if (!_dialogs.empty()) _dialogs.front().show();
    done(isDone ? _read(event.extraparam) : Value::map(), {});
}

static Value postOf(const Value& answer) {
    return Value::map({{"post_id", answer}});
}

static Value sentRequestOf(const Value& answer) {
    try {
        Value sent = rt::json::parse(answer.text());
        if (sent.isMap()) return sent;
    } catch (const rt::Error&) {}
    return Value::map();
}

void FacebookMobileAPI::openDialog(const FacebookFeedDialogVO& dialog, Done<Value> done) {
    _feeds->open(
        [this, dialog] {
            _facebook->feedDialog(platformDetails->apiKey, dialog.name, dialog.caption, dialog.description,
                                  dialog.link, dialog.picture, dialog.source);
        },
        std::move(done));
}

void FacebookMobileAPI::openDialog(const FacebookRequestDialogVO& dialog, Done<Value> done) {
    _requests->open(
        [this, dialog] {
            _facebook->requestDialog(platformDetails->apiKey, dialog.title, dialog.message, dialog.to, {}, {},
                                     dialog.data);
        },
        std::move(done));
}

// ---- Questions

FacebookMobileAPI::FacebookMobileAPI(const Ref<FacebookMobilePlatformDetails>& details)
    : IPlatformAPI(details),
      _facebook(details->facebookInterface),
      _accessToken(details->accessToken),
      _feeds(make<FacebookDialogs>(_facebook, NxFacebookEvent::TYPE_DIALOG_FEED, postOf)),
      _requests(make<FacebookDialogs>(_facebook, NxFacebookEvent::TYPE_DIALOG_REQUEST, sentRequestOf)) {
    if (_accessToken.empty()) rt::fail(0, "No Access Token");
}

void FacebookMobileAPI::initialise(const Value& configuration, rt::Callback<Ref<Q9Error>> ready) {
    _configuration = configuration;
    const std::string address = configuration["graphAddress"].toText();
    _graph.emplace(address + "/" + std::string(FacebookInterface::getGraphVersion()), _accessToken);
    auto take = [this, address, ready](const Value& reply, const Ref<Q9Error>& error) {
        if (error) return ready(error);
        if (reply["id"].toText().empty())
            return ready(make<Q9Error>(Q9Error::PLATFORM_GET_INITIAL_DATA_ERROR, "The reply names no user"));
        _currentUser = FacebookUtils::parseFacebookCurrentUser(reply, address);
        ready({});
    };
    _graph->invokeRequest(
        {"/me?fields=id,first_name,last_name,picture,birthday,gender,email,permissions,currency"},
        {this, take});
}

template <class T>
void FacebookMobileAPI::ask(FacebookGraphRequest request, const char* complaint, Done<T> done,
                            T (*read)(const Value&)) {
    auto take = [complaint, done, read](const Value& reply, const Ref<Q9Error>& error) {
        if (!error) return done(read(reply), {});
        done({}, make<Q9Error>(Q9Error::PLATFORM_GET_INITIAL_DATA_ERROR,
                               complaint + (" => [response]:" + error->text())));
    };
    _graph->invokeRequest(std::move(request), {this, take});
}

void FacebookMobileAPI::getTokenForBusiness(Done<String> done) {
    ask<String>({"/me?fields=token_for_business"}, "Requesting token_for_business failed", std::move(done),
                [](const Value& reply) { return reply["token_for_business"].toText(); });
}

bool FacebookMobileAPI::mayReadFriends() const {
    if (_currentUser->permissions.hasPermission(UserPermissions::USER_FRIENDS)) return true;
    logger<FacebookMobileAPI>().info(
        "Required 'user_friends' permission not granted. Returning empty array.");
    return false;
}

void FacebookMobileAPI::getAppUserFriends(Done<PlatformFriends> done) {
    if (!mayReadFriends()) return done({}, {});
    ask<PlatformFriends>({"/me/friends?limit=5000&fields=id,first_name,last_name,picture,gender,installed"},
                         "Requesting app users failed", std::move(done), [](const Value& reply) {
                             PlatformFriends friends = std::vector<Ref<Q9PlatformFriendVO>>();
                             for (const Value& user : reply["data"].items())
                                 if (!user["installed"].isAbsent())
                                     friends.push_back(FacebookUtils::parseFacebookFriend(user));
                             return friends;
                         });
}

void FacebookMobileAPI::getNonAppUserFriends(const std::vector<std::string>& excludedIds,
                                             Done<InvitableFriends> done) {
    if (!mayReadFriends()) return done({}, {});
    std::string excluded;
    for (const std::string& id : excludedIds) excluded += (excluded.empty() ? "'" : ",'") + id + "'";
    ask<InvitableFriends>(
        {.path = "/me/invitable_friends?limit=5000", .variables = {{"excluded_ids", "[" + excluded + "]"}}},
        "Requesting invitable_friends failed", std::move(done), [](const Value& reply) {
            InvitableFriends friends = std::vector<Ref<Q9PlatformInvitableFriendVO>>();
            for (const Value& user : reply["data"].items())
                friends.push_back(FacebookUtils::parseFacebookInvitableFriend(user));
            return friends;
        });
}

// ---- What others sent

void FacebookMobileAPI::getAppRequests(Done<ViralActions> done) {
    auto take = [this, done](const Value& reply, Ref<Q9Error> error) {
        if (!error && !reply["data"].isList())
            error = make<Q9Error>(1000u, "OpenGraph Request failed = could not read response data");
        if (error) {
            logger<FacebookMobileAPI>().warning(error->toString());
            return done({}, error);
        }
        const FacebookAppRequests found(reply["data"], _configuration["request_ids"].toText());
        done(found.readable, {});
        deleteAppRequestIds(found.unreadable);
    };
    _graph->invokeRequest({"/me/apprequests"}, {this, take});
}

void FacebookMobileAPI::deleteAppRequestIds(const std::vector<std::string>& ids) {
    for (const std::string& id : ids)
        _graph->invokeRequest(
            {.path = "/" + rt::http::percentEncoded(id), .method = rt::http::Method::remove}, {});
}

}  // namespace kelo
