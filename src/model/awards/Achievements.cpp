#include "model/awards/Achievements.hpp"

#include <algorithm>

#include "common/logger/Log.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Dates.hpp"
#include "common/utils/Numbers.hpp"
#include "model/machines/MetaDataProxy.hpp"
#include "model/machines/Slots.hpp"
#include "model/player/GameSpecification.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "runtime/value/Json.hpp"
#include "services/network/MobileSessionProxy.hpp"

namespace kelo {

// ---- One of them

bool AchievementModel::isAchievementVisible() const {
    const Date from = definition->AchievableFrom, to = definition->AchievableTo;
    if (definition->IsHidden) return false;
    if (from.isNone() || to.isNone()) return true;
    const Date now = DateUtils::now();
    return (now >= from && now <= to) || (type() == AchievementType::TROPHY && !isLocked());
}

std::string AchievementModel::amountText(double amount) const {
    constexpr std::string_view OF_COINS[] = {"MasterClass",   "CleanUpJob", "MoneyBags",
                                             "GoTheDistance", "TheBanker",  "MidasTouch"};
    return std::ranges::count(OF_COINS, id()) ? formatCoins(amount) : formatNumber(amount);
}

void RecentAchievementsModel::addAchievement(const Ref<AchievementModel>& achievement) {
    Achievements& list = achievement->type() == AchievementType::TROPHY ? trophies : badges;
    list.insert(list.begin(), achievement);
}

// ---- All of them

AchievementsMap::AchievementsMap(Achievements achievements) : _all(std::move(achievements)) {
    for (const auto& achievement : _all)
        (achievement->type() == AchievementType::TROPHY ? _trophies : _badges[achievement->slotId()])
            .push_back(achievement);
    auto sort = [](Achievements& list) {
        std::ranges::stable_sort(list, {}, [](const Ref<AchievementModel>& achievement) {
            const AchievementVO& definition = *achievement->definition;
            return std::pair(definition.AchievementCategory, definition.AchievementCategorySort);
        });
    };
    sort(_trophies);
    for (auto& [slot, badges] : _badges) sort(badges);
}

// Counts only grow: a lower one comes from an answer that was overtaken by a newer one.
AchievementUnlockProgressVO AchievementsMap::updateUnlockProgress(const std::vector<int>& counts) {
    AchievementUnlockProgressVO progress;
    for (const auto& achievement : _all) {
        const std::size_t index = achievement->definition->Index;
        if (index >= counts.size() || counts[index] <= int(achievement->timesAchieved)) continue;
        const bool wasLocked = achievement->isLocked();
        achievement->timesAchieved = unsigned(counts[index]);
        const bool isUnlocked = wasLocked && !achievement->isLocked();
        (isUnlocked ? progress.freshlyUnlockedAchievements : progress.progressedAchievements)
            .push_back(achievement);
    }
    return progress;
}

Achievements AchievementsMap::visible(const Achievements& all) {
    Achievements visible;
    std::ranges::copy_if(all, std::back_inserter(visible), &AchievementModel::isAchievementVisible,
                         [](const auto& achievement) -> const AchievementModel& { return *achievement; });
    return visible;
}

const Achievements& AchievementsMap::allBadges(const std::string& slotId) const {
    static const Achievements NONE;
    auto found = _badges.find(slotId);
    return found == _badges.end() ? NONE : found->second;
}

std::size_t AchievementsMap::getTotalBadgesUnlockedForSlot(const std::string& slotId) const {
    return std::size_t(
        std::ranges::count_if(allBadges(slotId), [](const auto& badge) { return !badge->isLocked(); }));
}

Ref<AchievementModel> AchievementsMap::getAchievementByIndex(unsigned index) const {
    auto found = std::ranges::find_if(
        _all, [index](const auto& achievement) { return achievement->definition->Index == index; });
    return found == _all.end() ? nullptr : *found;
}

// ---- The player's

void AchievementsProxy::setAchievementsMap(Ref<AchievementsMap> map) {
    _map = std::move(map);
    recentAchievements = {};
    send(NotesAchievements::ACHIEVEMENTS_UPDATED, _map);
}

void AchievementsProxy::updateUnlockProgress(const std::vector<int>& counts) {
    const auto [progressed, unlocked] = _map->updateUnlockProgress(counts);
    send(NotesAchievements::ACHIEVEMENTS_UPDATED, _map);
    if (!progressed.empty()) send(NotesAchievements::NEW_ACHIEVEMENTS_PROGRESS, progressed);
    if (unlocked.empty()) return;
    for (const auto& achievement : unlocked) recentAchievements.addAchievement(achievement);
    logger<AchievementsProxy>().info("Player unlocked " + std::to_string(unlocked.size()) +
                                     " achievement(s)");
    send(NotesAchievements::NEW_ACHIEVEMENTS_UNLOCKED, unlocked);
}

// The indexes of the achievements that the player has unlocked last, the newest at the end.
static Value recentOnes(const SlotsPlayerProfile& profile) {
    try {
        return rt::json::parse(profile.Custom)["MostRecentAchievements"];
    } catch (const rt::Error&) { return {}; }
}

void InitAchievementsCommand::run() {
    const auto profile = core().proxy<PlayerProfileProxy>().playerProfile();
    const List<int>& counts = profile->PlayerAchievements;
    Achievements achievements;
    for (const Ref<AchievementVO>& definition : core().proxy<MobileGameSpecificationProxy>().achievements()) {
        const std::string& slot = definition->GameSkin;
        if (definition->IsTrophy && !slot.empty() && !core().proxy<SlotsProxy>().containsSlot(slot)) continue;
        const int count = std::max(0, counts[definition->Index]);
        achievements.push_back(rt::make<AchievementModel>(definition, unsigned(count)));
    }
    auto map = rt::make<AchievementsMap>(std::move(achievements));
    auto& proxy = core().proxy<AchievementsProxy>();
    proxy.setAchievementsMap(map);
    for (const Value& index : recentOnes(*profile).items())
        if (auto achievement = map->getAchievementByIndex(index.toUint()))
            proxy.recentAchievements.addAchievement(achievement);
}

std::string iconOf(const rt::Core& core, const AchievementModel& achievement) {
    return core.proxy<MobileSessionProxy>().assetUrlResolver->achievementIconUrl(*achievement.definition);
}

bool areAchievementsSuppressed(const rt::Core& core) {
    return core.proxy<MetaDataProxy>().hasFlag(FlagTypes::ACHIEVEMENT_SUPPRESSED);
}

namespace {

class UpdateAchievementsCommand : public rt::Simple<std::vector<int>> {
    void run(std::vector<int> counts) override {
        core().proxy<AchievementsProxy>().updateUnlockProgress(counts);
    }
};

}  // namespace

void bindAchievements(rt::Core& core) {
    core.bind<UpdateAchievementsCommand>(NotesAchievements::UPDATE_ACHIEVEMENTS);
}

}  // namespace kelo
