#include "runtime/amf/Amf3.hpp"
#include "runtime/file/Encoding.hpp"
#include "server/Operator.hpp"

// What a signed-in player loads first: the profile, the cookies and the game specification.

namespace kelo::server {

namespace {

template <class T>
List<T> orEmpty(List<T> list) {  // the app expects empty lists instead of null
    return list.isNone() ? List<T>(std::vector<typename List<T>::Item>()) : list;
}

Ref<SlotsPlayerProfileResult> getPlayerProfile(Operator& self, Player& player, const PlayerProfileRequest&) {
    auto result = rt::make<SlotsPlayerProfileResult>();
    result->Profile = player.profile;
    result->Now = self.now();
    result->AllocationFrequency = BONUS_INTERVAL / 1_ms;
    result->AllocationCoins = allocationCoins(player.profile->Level);
    result->HasPurchases = player.profile->HasPurchases;
    result->DailySentFreeGiftees = result->Gifts = List<Value>(std::vector<Value>());
    result->SentGiftees = std::vector<Ref<SentGifteeGroup>>();
    if (auto today = gifteesToday(self, player); !today->SentGiftees.empty())
        result->SentGiftees.push_back(today);
    result->UnlockedGameSkins = orEmpty(player.unlockedSlots);
    result->GameSpecVersion = GAME_VERSION;
    result->DailySpinsRemaining = dailySpinsRemaining(self, player);
    result->Comps = std::vector<Ref<CompVO>>();
    if (std::exchange(player.hasJustSignedIn, false)) result->Comps = orEmpty(player.comps);
    return result;
}

Ref<BaseResponse> updatePlayerProfile(Operator&, Player& player, const UpdatePlayerProfileRequest& request) {
    for (auto [given, kept] : {std::pair{&UpdatePlayerProfileRequest::FirstName, &PlayerProfile::FirstName},
                               {&UpdatePlayerProfileRequest::ImageUrl, &PlayerProfile::ImageUrl},
                               {&UpdatePlayerProfileRequest::Email, &PlayerProfile::Email}})
        if (!(request.*given).isNone()) (*player.profile).*kept = request.*given;
    player.profile->NoFbPublishActions = request.NoFbPublishActions;
    player.comps = {};  // the app sends this after each sign-in, but not after renewing its session
    return rt::make<BaseResponse>();
}

Ref<GetAllCookiesResult> getAllCookies(const Operator&, const Player& player, const BaseRequest&) {
    auto result = rt::make<GetAllCookiesResult>();
    result->Cookies = orEmpty(player.cookies);
    return result;
}

// Each spin reads and writes the player's whole record.
constexpr std::size_t MOST_COOKIES = 100, MOST_IN_COOKIES = 100'000;  // characters, all together

Ref<SetCookieResult> setCookie(Operator&, Player& player, const SetCookieRequest& request) {
    std::erase_if(player.cookies, [&](const Ref<KeyValue>& cookie) { return cookie->Key == request.Key; });
    if (request.Value.isNone()) return rt::make<SetCookieResult>();
    player.cookies.push_back(keyValue(request.Key, request.Value));
    std::size_t size = 0;
    for (const Ref<KeyValue>& cookie : player.cookies) size += cookie->Key.size() + cookie->Value.size();
    if (player.cookies.size() > MOST_COOKIES || size > MOST_IN_COOKIES)
        throw Refusal{1, "The player's cookies are full."};
    return rt::make<SetCookieResult>();
}

Answer gameSpecificationFile(const Operator& self, const Request& request) {
    static const std::string HERE = "/gamespec/" + std::to_string(GAME_VERSION) + "/GameSpecificationVO";
    if (request.address.substr(0, request.address.find('?')) != HERE) return {.status = 404};
    return {.body = rt::deflated(rt::amf3::write(self.specification)), .type = "application/octet-stream"};
}

}  // namespace

void give(const Operator& self, Player& player, const std::string& type, double amount,
          std::string_view message) {
    const std::string slot = "gameskin|";
    if (type == "vippoints")
        player.vipPoints += int(amount);
    else if (type.starts_with(slot))
        player.unlockedSlots.push_back(type.substr(slot.size()));
    else
        addCoins(*player.profile, amount);
    auto comp = rt::make<CompVO>();
    comp->CorvaneProfileId = player.profile->CorvaneProfileId;
    comp->Id = rt::newId();
    comp->Created = self.now();
    comp->UserName = comp->Reason = "";
    comp->Type = type;
    comp->Amount = amount;
    comp->Message = message;
    player.comps.push_back(comp);
}

void addProfile(Operator& self) {
    self.onCall({"GetPlayerProfile"}, getPlayerProfile);
    self.onCall({"UpdatePlayerProfile"}, updatePlayerProfile);
    self.onCall({"GetAllCookies"}, getAllCookies);
    self.onCall({"SetCookie"}, setCookie);
    self.onPage("/gamespec/", gameSpecificationFile);
}

}  // namespace kelo::server
