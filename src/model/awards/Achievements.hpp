#pragma once
#include <map>

#include "common/contracts/GameData.hpp"
#include "runtime/core/Core.hpp"

// Achievements: badges, which belong to a machine, and trophies, which don't. The server counts the player's
// progress with each of them. The app works out which ones the player has unlocked, and announces them.

namespace kelo {

enum class AchievementType { BADGE, TROPHY };

class AchievementModel final : public rt::Object {
public:
    AchievementModel(Ref<AchievementVO> definition, unsigned timesAchieved)
        : definition(std::move(definition)), timesAchieved(timesAchieved) {}

    const Ref<AchievementVO> definition;
    unsigned timesAchieved;

    const std::string& id() const { return definition->AchievementType; }
    const std::string& slotId() const { return definition->GameSkin; }  // the machine's id; may be empty
    AchievementType type() const {
        return definition->IsTrophy ? AchievementType::TROPHY : AchievementType::BADGE;
    }
    double coins() const { return definition->BonusCoins; }  // the award for reaching the goal, in hundredths
    double achievementGoal() const { return definition->BonusCount; }
    bool isLocked() const { return achievementGoal() > timesAchieved; }
    bool isAchievementVisible() const;
    std::string amountText(double amount) const;  // for progress and goal, which may be amounts of coins
};
using Achievements = std::vector<Ref<AchievementModel>>;

struct AchievementPost {  // an achievement that the player shares with friends
    Ref<AchievementModel> achievement;
    std::string title;
};

struct AchievementUnlockProgressVO {
    Achievements progressedAchievements, freshlyUnlockedAchievements;
};

struct RecentAchievementsModel {  // those that the player has unlocked last, the newest first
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
    Ref<AchievementModel> getAchievementByIndex(unsigned index) const;  // null if there is none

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

    void setAchievementsMap(Ref<AchievementsMap> map);  // also clears recentAchievements
    const Ref<AchievementsMap>& achievementsMap() const { return _map; }
    void updateUnlockProgress(const std::vector<int>& counts);  // announces what is new

    RecentAchievementsModel recentAchievements;

private:
    Ref<AchievementsMap> _map;
};

// Takes the achievements from the game specification and the profile. Trophies of machines that the lobby lacks are left
// out; their badges are not, since the lobby may soon have the machine.
class InitAchievementsCommand : public rt::Simple<> {
    void run() override;
};

std::string iconOf(const rt::Core& core, const AchievementModel& achievement);  // the address of its picture
bool areAchievementsSuppressed(const rt::Core& core);

void bindAchievements(rt::Core& core);

}  // namespace kelo
