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

// Whoever has won an award keeps the highest goal as count. So the others get it too when they have reached a lower one.
bool wins(const Award& award, int& count, double amount) {
    const int won = std::max(award.goal, award.goalBefore);
    if (count >= won) return false;
    const double reached = award.count == Count::bestWin ? std::max(double(count), amount) : count + amount;
    const bool isWon = reached >= award.goal;
    count = isWon ? won : int(reached);
    return isWon;
}

void count(SlotsPlayerProfile& profile, Count what, double amount, std::string_view machine) {
    for (std::size_t i = 0; i < AWARDS.size(); ++i) {
        const Award& award = AWARDS[i];
        if (award.count != what || award.machine != machine) continue;
        if (machine.empty() && profile.Level < TROPHY_LEVEL) continue;
        if (!wins(award, profile.PlayerAchievements.at(i), amount)) continue;
        addCoins(profile, award.coins);
        announce(profile, i);
    }
}

void countUntold(Player& player) {
    count(*player.profile, Count::giftsSent, std::exchange(player.untoldGifts, 0));
    count(*player.profile, Count::bonuses, std::exchange(player.untoldBonuses, 0));
}

}  // namespace kelo::server
