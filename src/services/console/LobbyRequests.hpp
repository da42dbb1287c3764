#pragma once
#include "services/console/LobbyService.hpp"
#include "services/platform/PlatformRecords.hpp"

// The lobby's requests to the lobby service. A comment behind a request names what its response() is; otherwise it
// is the service's answer as it came.

namespace kelo {

class Q9BaseLobbyRequest : public Q9BaseAMFRequest {
public:
    using Q9BaseAMFRequest::Q9BaseAMFRequest;
    void invoke(rt::Core& console) override;
};

struct GetPlayerProfile final : Q9BaseLobbyRequest {  // a PlayerProfileResult
    GetPlayerProfile();
};
struct UpdatePlayerProfile final : Q9BaseLobbyRequest {
    UpdatePlayerProfile(String firstName = {}, String imageUrl = {}, String email = {},
                        bool mayPublishActions = true);
};
struct ProcessPurchases final : Q9BaseLobbyRequest {
    ProcessPurchases();
};

struct GetAllCookies final : Q9BaseLobbyRequest {  // a map of texts
    GetAllCookies();
    Value read(const Value& result) const override;
};
struct GetCookie final : Q9BaseLobbyRequest {  // a text
    explicit GetCookie(String key);
    Value read(const Value& result) const override;
};
struct SetCookie final : Q9BaseLobbyRequest {
    SetCookie(String key, String value, double expiry = 0);
};

struct GetLeaderboardFriends final : Q9BaseLobbyRequest {  // all leaderboards: a GetLeaderBoardResult
    GetLeaderboardFriends(List<String> friendIds, Q9PeriodType period);
};
struct GetLeaderboardFriendsPaged final : Q9BaseLobbyRequest {
    GetLeaderboardFriendsPaged(List<String> friendIds, Q9PeriodType period, int index = 0, int count = 50);
};
struct GetLeaderboardWorld final : Q9BaseLobbyRequest {
    explicit GetLeaderboardWorld(Q9PeriodType period, int index = 0, int count = 50);
};

struct ReportAbuse final : Q9BaseLobbyRequest {
    ReportAbuse(String reporter, String reportee, Date reportedTime, String customText = {});
};
struct AdvertisingShare final : Q9BaseLobbyRequest {
    AdvertisingShare();
};
struct AdvertisingInvite final : Q9BaseLobbyRequest {
    AdvertisingInvite();
};

}  // namespace kelo
