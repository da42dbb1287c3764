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
        int& count = profile.PlayerAchievements.at(i);
        const double before = count,
                     after = what == Count::bestWin ? std::max(before, amount) : before + amount;
        count = int(std::min(after, double(std::numeric_limits<int>::max())));
        if (before >= award.goal || after < award.goal) continue;
        addCoins(profile, award.coins);
        announce(profile, i);
    }
}

}  // namespace kelo::server
