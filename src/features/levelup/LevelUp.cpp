#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/utils/Dates.hpp"
#include "common/utils/Numbers.hpp"
#include "features/levelup/LevelUpOverlay.hpp"
#include "features/Register.hpp"
#include "features/social/MergePrompt.hpp"
#include "features/social/Permissions.hpp"
#include "features/vip/PlusTriggers.hpp"
#include "model/awards/BonusAllocation.hpp"
#include "model/awards/Rewards.hpp"
#include "model/locale/Locale.hpp"
#include "model/machines/MetaDataProxy.hpp"
#include "model/machines/SlotCache.hpp"
#include "model/machines/SlotStatus.hpp"
#include "model/offers/OfferLoads.hpp"
#include "model/player/GameSpecification.hpp"
#include "model/player/LevelProgress.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "model/player/VipProxy.hpp"
#include "services/network/CookiesProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/OverlayCommands.hpp"

namespace kelo {

namespace {

// ---- The steps

class UpdatePlayersLevelSubCommand : public rt::Simple<LevelUpModel> {
    void run(LevelUpModel levels) override {
        core().proxy<PlayerProfileProxy>().playerProfile()->Level = levels.newLevel.currentLevel;
    }
};

class ShowLevelUpOverlayCommand : public rt::Simple<LevelUpModel> {
    void run(LevelUpModel levels) override {
        if (!core().proxy<CookiesProxy>().suppressLevelUpOverlays())
            return send(NotesShowSlotsOverlay::SHOW_PLAYER_LEVELLED_UP_OVERLAY, levels.newLevel);
        if (const auto bonus = core().proxy<BalanceProxy>().takeLevelBonus(); bonus && bonus->isAwaited())
            send(NotesAnimation::DO_COINS_TO_BALANCE, {{}, bonus->coins, bonus});
    }
};

class CheckRateUsEligibilityCommand : public rt::Simple<LevelUpModel> {
    void run(LevelUpModel levels) override {
        constexpr unsigned FIRST = 12, ALWAYS_FROM = 30;
        const unsigned before = levels.oldLevel.currentLevel, now = levels.newLevel.currentLevel;
        if ((before < FIRST && now >= FIRST) || now >= ALWAYS_FROM)
            core().proxy<MobileSessionProxy>().isAllowedToShowRateUs = true;
    }
};

class ShowSlotsUnlockedByLevelCommand : public rt::Simple<LevelUpModel> {
    void run(LevelUpModel levels) override {
        const SlotPlayableStatus status(core());
        std::vector<Ref<IMobileSlotModel>> unlocked;
        for (const auto& slot : core().proxy<SlotsProxy>().slots()) {
            if (!status.isLevelLocked(*slot, levels.oldLevel) ||
                status.isLevelLocked(*slot, levels.newLevel) || status.isP2PLocked(*slot) ||
                status.isComingSoonLocked(*slot))
                continue;
            slot->isRecentlyUnlocked = true;
            unlocked.push_back(slot);
        }
        if (!unlocked.empty() && !core().proxy<CookiesProxy>().suppressLevelUpOverlays())
            send(NotesShowSlotsOverlay::SHOW_PLAYER_UNLOCKED_SLOT_OVERLAY, unlocked);
    }
};

class UpdateCoinsSizesSubCommand : public rt::Simple<> {
    void run() override {
        if (!core().proxy<CookiesProxy>().suppressLevelUpOverlays())
            send(NotesSlots::UPDATE_SLOT_COIN_SIZES, {});
    }
};

class HandlePlayerLevelUpMacroCommand : public rt::Macro {
    void init() override {
        steps<UpdatePlayersLevelSubCommand, ShowLevelUpOverlayCommand, LoadVipDataCommand,
              CheckForVIPWelcomeEligibilityAfterLevelUpCommand, CheckRateUsEligibilityCommand,
              UpdateBonusAllocationDetailsCommand, MobileLoadLobbyMetaDataCommand, CacheManagementCommand,
              ShowSlotsUnlockedByLevelCommand, UpdateCoinsSizesSubCommand, MobileLoadPaymentsDataCommand,
              CheckLevelForMergePromptCommand, CheckForPendingMergePromptCommand,
              CheckForPublishUserActionsPromptCommand, CheckLevel10ForPlusOverlayTrigger>();
    }
};

// ---- The pop-up and the player's choice

class ShowPlayerLevelledUpOverlayCommand : public AbstractOverlayCommand {
    OverlayVO createOverlayVO(const rt::Notification& request) override {
        const auto& level = request.read<PlayerLevelProgressModel>();
        // May be the bonus of several levels.
        Ref<WithheldCoins> bonus = core().proxy<BalanceProxy>().takeLevelBonus();
        return rt::make<LevelUpOverlayMediator>(
            rt::make<LevelUpOverlay>(assets(), level.currentLevel, bonus ? bonus->coins : level.coinBonus,
                                     offerToShare()),
            bonus);
    }
    std::string offerToShare() {
        const auto gift = core().proxy<MobileGameSpecificationProxy>().getOpenGiftSpecOrNull("LevelUp");
        if (!gift || core().proxy<MobileSessionProxy>().isHollinUser()) return {};
        return gettext("levelUpShare", {{"coins", formatCoins(gift->CoinsAmount)},
                                        {"numRecipients", double(gift->MaxOpenGiftUniqueClaimants)}});
    }
};

class UpdateLevelUpOverlaySuppressionCommand : public rt::Simple<bool> {
    void run(bool suppress) override {
        if (!suppress) return;
        core().proxy<CookiesProxy>().writeCookie(CookieKeys::DATE_OF_LEVEL_UP_SUPRESSION,
                                                 DateUtils::format("j"));
        send(NotesShowSlotsOverlay::SHOW_LEVEL_UP_OVERLAY_SUPPRESSED_OVERLAY);
    }
};

}  // namespace

void registerLevelUp(rt::Core& core) {
    core.bind<HandlePlayerLevelUpMacroCommand>(NotesGameState::PLAYER_HAS_LEVELLED_UP);
    core.bind<ShowPlayerLevelledUpOverlayCommand>(NotesShowSlotsOverlay::SHOW_PLAYER_LEVELLED_UP_OVERLAY);
    core.bind<UpdateLevelUpOverlaySuppressionCommand>(NotesGameState::UPDATE_LEVEL_UP_SUPRESSION);
    bindMessages(core,
                 {{.note = NotesShowSlotsOverlay::SHOW_LEVEL_UP_OVERLAY_SUPPRESSED_OVERLAY.name,
                   .message = {"LevelUpDisabledTitle", "LevelUpDisabledBody", "LevelUpDisabledButton"}}});
}

}  // namespace kelo
