#include "services/console/LobbyRequests.hpp"

#include "common/contracts/Lobby.hpp"
#include "common/contracts/Platform.hpp"

namespace kelo {

using rt::make;

namespace {

template <class Contract, class Fill>
Ref<Contract> filled(Fill fill) {
    auto contract = make<Contract>();
    fill(*contract);
    return contract;
}

template <class Contract>
Ref<Contract> page(Q9PeriodType period, int index, int count) {
    if (count < 1) rt::fail(0, "count cannot be less than 1");
    return filled<Contract>([&](Contract& request) {
        request.Period = valueOf(period);
        request.Index = index;
        request.Count = count;
    });
}

}  // namespace

void Q9BaseLobbyRequest::invoke(rt::Core& console) {
    console.proxy<LobbyServiceProxy>().callRequest(Ref<Q9BaseAMFRequest>(this));
}

// ---- The player

GetPlayerProfile::GetPlayerProfile() : Q9BaseLobbyRequest("GetPlayerProfile", make<PlayerProfileRequest>()) {}

UpdatePlayerProfile::UpdatePlayerProfile(String firstName, String imageUrl, String email,
                                         bool mayPublishActions)
    : Q9BaseLobbyRequest("UpdatePlayerProfile", filled<UpdatePlayerProfileRequest>([&](auto& request) {
                             request.FirstName = firstName;
                             request.ImageUrl = imageUrl;
                             request.Email = email;
                             request.NoFbPublishActions = !mayPublishActions;
                         })) {}

ProcessPurchases::ProcessPurchases()
    : Q9BaseLobbyRequest("ProcessPurchases", make<ProcessPurchasesRequest>()) {}

// ---- Cookies

GetAllCookies::GetAllCookies() : Q9BaseLobbyRequest("GetAllCookies", make<BaseRequest>(), LOGIN_TERMS) {}

Value GetAllCookies::read(const Value& result) const {
    Value cookies = Value::map();
    if (auto answer = result.as<GetAllCookiesResult>())
        for (const Ref<KeyValue>& cookie : answer->Cookies) cookies.set(cookie->Key, cookie->Value);
    return cookies;
}

GetCookie::GetCookie(String key)
    : Q9BaseLobbyRequest("GetCookie", filled<GetCookieRequest>([&](auto& request) { request.Key = key; })) {}

Value GetCookie::read(const Value& result) const {
    auto answer = result.as<GetCookieResult>();
    return answer ? answer->Value : String();
}

SetCookie::SetCookie(String key, String value, double expiry)
    : Q9BaseLobbyRequest("SetCookie", filled<SetCookieRequest>([&](auto& request) {
                             request.Key = key;
                             request.Value = value;
                             request.Expiry = expiry;
                         })) {}

// ---- Leaderboards

GetLeaderboardFriends::GetLeaderboardFriends(List<String> friendIds, Q9PeriodType period)
    : Q9BaseLobbyRequest("GetLeaderBoardFriends", filled<LeaderboardFriendsPeriodRequest>([&](auto& request) {
                             request.FriendIds = friendIds;
                             request.Period = valueOf(period);
                         })) {}

GetLeaderboardFriendsPaged::GetLeaderboardFriendsPaged(List<String> friendIds, Q9PeriodType period, int index,
                                                       int count)
    : Q9BaseLobbyRequest("GetLeaderBoardFriendsPage",
                         page<LeaderboardFriendsPeriodPagedRequest>(period, index, count)) {
    request.as<LeaderboardFriendsPeriodPagedRequest>()->FriendIds = std::move(friendIds);
}

GetLeaderboardWorld::GetLeaderboardWorld(Q9PeriodType period, int index, int count)
    : Q9BaseLobbyRequest("GetLeaderBoardWorldPage",
                         page<LeaderboardPeriodPagedRequest>(period, index, count)) {}

// ---- Other players

ReportAbuse::ReportAbuse(String reporter, String reportee, Date reportedTime, String customText)
    : Q9BaseLobbyRequest("ReportAbuse", filled<ReportAbuseRequest>([&](auto& request) {
                             request.Reporter = reporter;
                             request.Reportee = reportee;
                             request.ReportedTime = reportedTime;
                             request.Custom = customText;
                         })) {}

AdvertisingShare::AdvertisingShare()
    : Q9BaseLobbyRequest("AdvertisingShare", make<AdvertisingShareRequest>()) {}
AdvertisingInvite::AdvertisingInvite()
    : Q9BaseLobbyRequest("AdvertisingInvite", make<AdvertisingInviteRequest>()) {}

}  // namespace kelo
