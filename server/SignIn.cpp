#include "common/contracts/Discovery.hpp"
#include "runtime/record/Types.hpp"
#include "server/Operator.hpp"

// Signing in. Each kind of login and each store has an operation of its own, but all get the same answer.

namespace kelo::server {

namespace {

constexpr const char *ANDROID = "Android", *IOS = "Apple";  // the platforms of guests

void identify(Player& player, std::string_view platform, const std::string& platformId) {
    player.profile->Platform = platform;
    player.profile->PlatformProfileId = platformId;
    player.profile->CorvaneProfileId = profileId(platform, platformId);
}

void visit(const Operator& self, Player& player) {
    SlotsPlayerProfile& profile = *player.profile;
    int daysAway = profile.NumberOfSessions ? self.today() - dayOf(player.lastVisit) : 0;
    if (daysAway) profile.ConsecutiveDaysPlayed = daysAway == 1 ? profile.ConsecutiveDaysPlayed + 1 : 1;
    profile.LastAccessed = std::exchange(player.lastVisit, self.now());
    profile.CurrentSessionLastAccessed = player.lastVisit;
    ++profile.NumberOfSessions;
}

List<KeyValue> assetAddresses(const std::string& host) {
    List<KeyValue> addresses;
    for (const auto& [key, address] : {std::pair{"CommonStaticAssetAddress", "http://" + host + "/static/"},
                                       {"QuarryV2Address", "http://" + host + "/content/"},
                                       {"QuarryMetadataAddress", "http://" + host + "/metadata/"},
                                       {"GameSpecificationAddress", "//" + host + "/gamespec/"}})
        addresses.push_back(keyValue(key, address));
    return addresses;
}

// A guest who signs in with an account for the first time keeps the progress, and the device gets a new guest. A
// request without an account can't take over a guest, because it doesn't prove who sends it.
Ref<Player> firstVisit(Operator& self, std::string_view platform, const std::string& id,
                       const BaseMobileDiscoveryRequest& request) {
    const std::string& device = request.GuestModePlatformProfileId;
    const char* guests = dynamic_cast<const IosDiscoveryRequest*>(&request) ? IOS : ANDROID;
    Ref<Player> guest = platform == guests || device.empty() ? nullptr : self.find(profileId(guests, device));
    if (!guest || !guest->profile->NumberOfSessions) return newPlayer(self, platform, id);  // no progress
    identify(*guest, platform, id);
    self.state.write();  // from now on the guest's profile id is free
    give(self, *guest, "mergebonus", MERGE_COINS, "Thank you for saving your progress!");
    newPlayer(self, guests, device);
    return guest;
}

Ref<DiscoverResult> discover(Operator& self, std::string_view platform, const std::string& id,
                             const BaseMobileDiscoveryRequest& request) {
    if (id.empty()) throw Refusal{1, "PlatformProfileId is missing."};
    Ref<Player> player = self.find(profileId(platform, id));
    auto result = rt::make<DiscoverResult>();
    if (!player) player = firstVisit(self, platform, id, request);
    // True also for the new guest of a device whose former guest has signed in.
    result->IsNewUserProfile = !player->profile->NumberOfSessions;
    visit(self, *player);
    player->profile->UtcTimeOffset = request.UtcTimeOffset;

    result->AdvertiserUrls = result->HTTPHandlerUrls = List<Value>(std::vector<Value>());
    result->Custom = std::vector<Ref<KeyValue>>();
    result->AssetUrls = assetAddresses(self.host);
    result->DefaultLanguage = "EN";
    result->DefaultRegion = "00";
    result->HostName = self.host;
    result->Locale = rt::make<LocaleVO>();
    rt::fill(
        *result->Locale,
        Value::map(
            {{"Address", ""}, {"Country", "United Kingdom"}, {"CountryCodeIso3166", "GB"}, {"Region", ""}}));
    result->Session = self.openSession(*player);
    player->hasJustSignedIn = true;
    result->ThirdPartyId = player->profile->ThirdPartyId;
    result->PlatformProfileId = id;
    return result;
}

// Guests don't have to prove who they are. All others send a token that this server knows.
Ref<DiscoverResult> discoverAndroidGuest(Operator& self, const AndroidDiscoveryRequest& request) {
    return discover(self, ANDROID, request.PlatformProfileId, request);
}
Ref<DiscoverResult> discoverIosGuest(Operator& self, const IosDiscoveryRequest& request) {
    return discover(self, IOS, request.PlatformProfileId, request);
}
template <class Asked>
Ref<DiscoverResult> discoverFacebook(Operator& self, const Asked& request) {
    const Friend* user = userOf(request.AccessToken.reveal());
    if (!user || user->id != request.PlatformProfileId) throw Refusal{1, "The access token is not valid."};
    return discover(self, "Facebook", request.PlatformProfileId, request);
}
// The app may know the account by its e-mail address alone, so the answer tells it the id.
template <class Asked>
Ref<DiscoverResult> discoverAccount(Operator& self, const Asked& request) {
    return discover(self, "Hollin", accountOf(self, request.Jws.reveal()), request);
}

Ref<GetAccountStatusResponse> getAccountStatus(const Operator&, const GetAccountStatusRequest&) {
    return rt::make<GetAccountStatusResponse>();  // the default is "active": accounts are merged at once
}

}  // namespace

std::string profileId(std::string_view platform, std::string_view platformId) {
    return "Slots|" + std::string(platform) + "|" + std::string(platformId);
}

Ref<Player> newPlayer(Operator& self, std::string_view platform, const std::string& platformId) {
    // A damaged record that can't be read at all may still have this id.
    self.state.players.remove("id = ?", {profileId(platform, platformId)});
    auto player = rt::make<Player>();
    player->profile->Created = player->profile->LastAccessed = player->lastVisit = self.now();
    identify(*player, platform, platformId);
    player->profile->ThirdPartyId = "tp-" + std::to_string(self.state.players.add(player));
    return player;
}

void addSignIn(Operator& self) {
    self.onOpenCall({"DiscoverGuestAndroidGoogle", "DiscoverGuestAndroidAmazon"}, discoverAndroidGuest);
    self.onOpenCall({"DiscoverGuestIos"}, discoverIosGuest);
    self.onOpenCall({"DiscoverFacebookAndroidGoogle", "DiscoverFacebookAndroidAmazon"},
                    discoverFacebook<AndroidDiscoveryRequest>);
    self.onOpenCall({"DiscoverFacebookIos"}, discoverFacebook<IosDiscoveryRequest>);
    self.onOpenCall({"DiscoverHollinAndroidGoogle", "DiscoverHollinAndroidAmazon"},
                    discoverAccount<HollinAndroidDiscoveryRequest>);
    self.onOpenCall({"DiscoverHollinIos"}, discoverAccount<HollinIosDiscoveryRequest>);
    self.onOpenCall({"GetAccountStatus"}, getAccountStatus);
}

}  // namespace kelo::server
