#pragma once
#include <map>

#include "common/contracts/GameData.hpp"
#include "runtime/core/Core.hpp"

// Badges, which belong to machines, and trophies. The server counts how far the player has come with each; here follows
// what that means and who is told.

namespace kelo {

enum class AchievementType { BADGE, TROPHY };

class AchievementModel final : public rt::Object {
public:
    AchievementModel(Ref<AchievementVO> definition, unsigned timesAchieved)
        : definition(std::move(definition)), timesAchieved(timesAchieved) {}

    const Ref<AchievementVO> definition;
    unsigned timesAchieved;

    const std::string& id() const { return definition->AchievementType; }
    const std::string& slotId() const { return definition->GameSkin; }  // empty: of no machine
    AchievementType type() const {
        return definition->IsTrophy ? AchievementType::TROPHY : AchievementType::BADGE;
    }
    double coins() const { return definition->BonusCoins; }  // in hundredths, for reaching the goal
    double achievementGoal() const { return definition->BonusCount; }
    bool isLocked() const { return achievementGoal() > timesAchieved; }
    bool isAchievementVisible() const;
    std::string amountText(double amount) const;  // some are counted in coins
};
using Achievements = std::vector<Ref<AchievementModel>>;

struct AchievementPost {  // to be shared
    Ref<AchievementModel> achievement;
    std::string title;
};

struct AchievementUnlockProgressVO {
    Achievements progressedAchievements, freshlyUnlockedAchievements;
};

struct RecentAchievementsModel {  // the player's last ones, the newest first
    Achievements trophies, badges;
    void addAchievement(const Ref<AchievementModel>& achievement);
};

class AchievementsMap final : public rt::Object {
public:
    explicit AchievementsMap(Achievements achievements);

    AchievementUnlockProgressVO updateUnlockProgress(const std::vector<int>& counts);
    Achievements getTrophies() const { return visible(_trophies); }
    Achievements getBadgesForSlot(const std::string& slotId) const { return visible(allBadges(slotId)); }
    std::size_t getTotalBadgesForSlot(const std::string& slotId) const { return allBadges(slotId).size(); }
    std::size_t getTotalBadgesUnlockedForSlot(const std::string& slotId) const;
    Ref<AchievementModel> getAchievementByIndex(unsigned index) const;  // none: this lobby lacks it

private:
    static Achievements visible(const Achievements& all);
    const Achievements& allBadges(const std::string& slotId) const;

    const Achievements _all;  // in the server's order
    Achievements _trophies;
    std::map<std::string, Achievements> _badges;  // by machine
};

class AchievementsProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "AchievementsProxy";

    void setAchievementsMap(Ref<AchievementsMap> map);  // nothing is recent at first
    const Ref<AchievementsMap>& achievementsMap() const { return _map; }
    void updateUnlockProgress(const std::vector<int>& counts);  // announces what is new

    RecentAchievementsModel recentAchievements;

private:
    Ref<AchievementsMap> _map;
};

class InitAchievementsCommand : public rt::Simple<> {  // those that this lobby offers
    void run() override;
};

std::string iconOf(const rt::Core& core, const AchievementModel& achievement);  // its address
bool areAchievementsSuppressed(const rt::Core& core);

void bindAchievements(rt::Core& core);

}  // namespace kelo
