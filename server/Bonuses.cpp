#include "server/Operator.hpp"

// The timed bonus, and the daily spin of a wheel.

namespace kelo::server {

namespace {

constexpr int TOO_EARLY = 7204;
constexpr rt::Ms CLOCKS_MAY_DIFFER = 1_s;
constexpr int WEDGES[] = {1000, 2000, 3000, 4000, 6000, 10000, 20000, 50000};  // in coins
constexpr int FRIENDS_COUNTED = 50, DAYS_COUNTED = 7;

Ref<CollectAllocationResult> collect(Operator& self, Player& player,
                                     const MetadataCollectAllocationRequest& request) {
    checkSpecification(request);
    SlotsPlayerProfile& profile = *player.profile;
    if (self.now() < profile.LastAllocation + BONUS_INTERVAL - CLOCKS_MAY_DIFFER)
        throw Refusal{TOO_EARLY, "The bonus is not ready yet."};

    auto result = rt::make<CollectAllocationResult>();
    result->AwardCoins = std::round(allocationCoins(profile.Level) * multiplierOf(self, player)) *
                         (self.options.doublesBonus ? 2 : 1);
    addCoins(profile, result->AwardCoins);
    player.untoldBonuses = player.untoldBonuses + result->AwardCoins;
    result->NewCoins = profile.Coins;
    result->NewLastAllocation = profile.LastAllocation = self.now();
    return result;
}

// The day of the last daily spin. A new player's first day counts as one.
int lastSpinDay(const Player& player) {
    return std::max(player.dailySpinOn, dayOf(player.profile->Created));
}

Ref<DailySpinResult> dailySpin(Operator& self, Player& player, const MetadataDailySpinRequest& request) {
    checkSpecification(request);
    if (!dailySpinsRemaining(self, player)) throw Refusal{1, "No spin is left today."};
    player.loyaltyDays = self.today() - lastSpinDay(player) == 1 ? std::max(player.loyaltyDays, 1) + 1 : 1;
    player.dailySpinOn = self.today();

    SlotsPlayerProfile& profile = *player.profile;
    auto result = rt::make<DailySpinResult>();
    result->SpinIndex = int(self.bonusRandom(std::size(WEDGES)));
    result->CurrentLoyaltyBonusDay = player.loyaltyDays;
    result->WedgeBonus = 100. * WEDGES[result->SpinIndex];
    result->LevelBonus = 20'000. * profile.Level;
    result->FriendBonus = 10'000. * std::clamp(request.FriendCount, 0, FRIENDS_COUNTED);
    result->DaysPlayedBonus = 40'000. * std::min(player.loyaltyDays, DAYS_COUNTED);
    result->FanBonus = request.IsFan ? 100'000 : 0;
    result->SurpriseBonus = 0;
    double sum = result->WedgeBonus + result->LevelBonus + result->FriendBonus + result->DaysPlayedBonus +
                 result->FanBonus;
    double multiplier = tierAt(player.vipPoints).multiplier;
    result->TotalBonusWhenVipTierMultiplierApplied = std::round(sum * multiplier);
    result->TotalBonusWhenVipPlusMultiplierApplied = std::round(sum * (multiplier + PLUS_EXTRA));
    result->AwardCoins = std::round(sum * multiplierOf(self, player));
    addCoins(profile, result->AwardCoins);
    result->NewCoins = profile.Coins;
    result->NewPlayerAchievements = profile.PlayerAchievements;
    return result;
}

}  // namespace

int dailySpinsRemaining(const Operator& self, const Player& player) {
    return self.today() > lastSpinDay(player);  // not just another day: a clock may be set back
}

void addBonuses(Operator& self) {
    self.onCall({"MetadataCollectAllocation"}, collect);
    self.onCall({"MetadataDailySpin"}, dailySpin);
}

}  // namespace kelo::server
