#include "features/Register.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "features/achievements/AchievementsOverlay.hpp"
#include "features/achievements/BadgeGrowl.hpp"
#include "features/achievements/TrophyUnlockedOverlay.hpp"
#include "features/slot/ActiveSlotModuleProxy.hpp"
#include "model/awards/Achievements.hpp"
#include "model/player/LevelProgress.hpp"
#include "services/network/MobileSessionProxy.hpp"

namespace kelo {

namespace {

// A machine that runs in a web view covers the whole screen, so awards couldn't be seen.
bool isScreenTaken(const rt::Core& core) {
    const auto& slot = core.proxy<MobileActiveSlotModuleProxy>().activeSlot();
    return slot && slot->slotModel->isTessel();
}

class HandleAchievementsProgressCommand : public rt::Simple<Achievements> {
    void run(Achievements progressed) override {
        if (isScreenTaken(core())) return;
        for (const auto& achievement : progressed)  // the server also reports badges that are already won
            if (achievement->type() == AchievementType::BADGE && achievement->isLocked())
                send(NotesShowSlotsGrowl::SHOW_BADGE_PROGRESS_GROWL, achievement);
    }
};

class HandleAchievementsUnlockedCommand : public rt::Simple<Achievements> {
    void run(Achievements unlocked) override {
        if (isScreenTaken(core())) return;
        for (const auto& achievement : unlocked)
            if (achievement->type() == AchievementType::BADGE)
                send(NotesShowSlotsGrowl::SHOW_BADGE_UNLOCKED_GROWL, achievement);
            else
                showTrophy(achievement);
    }
    void showTrophy(const Ref<AchievementModel>& trophy) {
        const auto& level = core().proxy<LevelProgressProxy>().levelProgress();
        if (level && level->currentLevel >= MobileSessionProxy::MINIMUM_LEVEL_FOR_TROPHY_OVERLAYS)
            return send(NotesShowSlotsOverlay::SHOW_TROPHY_UNLOCKED_OVERLAY, trophy);
        logger<HandleAchievementsUnlockedCommand>().warning(
            "User earned the '" + trophy->id() +
            "' trophy, but due to level restriction on overlays they will never be notified");
    }
};

}  // namespace

void registerAchievements(rt::Core& core) {
    core.bind<HandleAchievementsProgressCommand>(NotesAchievements::NEW_ACHIEVEMENTS_PROGRESS);
    core.bind<HandleAchievementsUnlockedCommand>(NotesAchievements::NEW_ACHIEVEMENTS_UNLOCKED);
    bindBadgeGrowl(core);
    bindTrophyUnlocked(core);
    bindAchievementsOverlay(core);
}

}  // namespace kelo
