#include "runtime/value/Json.hpp"
#include "server/Operator.hpp"

// Badges and trophies: what players do is counted, and a goal that is reached brings coins.

namespace kelo::server {

namespace {

void announce(SlotsPlayerProfile& profile, std::size_t award) {
    constexpr std::size_t SHOWN = 5;
    Value custom = rt::json::parse(profile.Custom);
    Value recent = custom["MostRecentAchievements"];
    recent.add(award);
    while (recent.size() > SHOWN) recent.erase(std::size_t(0));
    profile.Custom = rt::json::write(custom);
}

}  // namespace

void count(SlotsPlayerProfile& profile, Count what, double amount, std::string_view machine) {
    for (std::size_t i = 0; i < AWARDS.size(); ++i) {
        const Award& award = AWARDS[i];
        if (award.count != what || award.machine != machine) continue;
        if (machine.empty() && profile.Level < TROPHY_LEVEL) continue;
        int& count = profile.PlayerAchievements.at(i);
        if (count >= award.goal) continue;
        count = int(
            std::min(what == Count::bestWin ? std::max(double(count), amount) : count + amount, award.goal));
        if (count < award.goal) continue;
        addCoins(profile, award.coins);
        announce(profile, i);
    }
}

void countUntold(Player& player) {
    count(*player.profile, Count::giftsSent, std::exchange(player.untoldGifts, 0));
    count(*player.profile, Count::bonuses, std::exchange(player.untoldBonuses, 0));
}

}  // namespace kelo::server
