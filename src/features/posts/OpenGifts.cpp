#include "features/posts/OpenGifts.hpp"

#include "common/errors/ErrorMessages.hpp"
#include "common/errors/JollyreelErrors.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "common/utils/Text.hpp"
#include "model/machines/SlotStatus.hpp"
#include "model/player/Balance.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "services/network/AMFServiceProxy.hpp"
#include "services/network/ServiceDelegateFactory.hpp"
#include "shell/screen/StartupItems.hpp"

namespace kelo {

void OpenGiftProxy::onRegister() {
    _pending = core().proxy<ConsoleProxy>().getExternalParameter(QUERY_STRING_KEY);
}

void CheckForOpenGiftClaimCommand::begin() {
    _id = core().proxy<OpenGiftProxy>().consumePendingOpenGiftId();
    if (_id.empty()) return complete();
    _hold = core().proxy<StartUpProcedureProxy>().hold();
    _call = core().service<ServiceDelegateFactory>()->social().claimOpenGiftRequest(_id);
    claim();
}

void CheckForOpenGiftClaimCommand::claim() {
    _call->sigComplete.once(this, &CheckForOpenGiftClaimCommand::answered);
    core().proxy<AMFServiceProxy>().invoke(_call, "", bool(_hold));  // told once, and only during a login
}

void CheckForOpenGiftClaimCommand::answered(ServiceDelegate& call) {
    constexpr std::pair<int, const char*> REASONS[] = {{1101, "openGift.claim.claimOwnGift"},
                                                       {1102, "openGift.claim.giftPreviouslyClaimed"},
                                                       {1103, "openGift.claim.giftExpired"},
                                                       {1106, "openGift.claim.giftExhausted"}};
    if (call.isUnresolved()) {  // the server recognises a repeat by the call's id
        _hold = nullptr;
        return _repeat->reset();
    }
    complete();
    if (call.outcome() == ServiceDelegate::Outcome::refused)  // next time
        return core().proxy<OpenGiftProxy>().setPendingOpenGiftId(_id);
    if (const auto gift = call.answer<ClaimOpenGiftResult>()) {
        if (!StringUtils::isEmpty(gift->GameSkin)) {
            send(NotesTracking::SLOT_OPEN_GIFT_CLAIMED, gift->GameSkin);
            openMachine(gift->GameSkin);
        }
        if (gift->AwardedCoins > 0) {
            send(NotesTracking::COIN_OPEN_GIFT_CLAIMED, gift);
            core().proxy<BalanceProxy>().takeAnswer(call.requested, gift->NewCoins);
        }
        if (!gift->NewPlayerAchievements.isNone())
            send(NotesAchievements::UPDATE_ACHIEVEMENTS, gift->NewPlayerAchievements);
        return;
    }
    for (const auto& [code, keys] : REASONS) {
        if (call.result()->ErrorCode != code) continue;
        auto message = rt::make<NonFatalErrorVO>(std::string(keys) + ".message");
        message->titleLocaleKey = std::string(keys) + ".title";
        send(NotesApplication::NON_FATAL_ERROR, message);
    }
}

// Who is logged out during the gap, as the message for an offline device does, still gets the gift at the next login.
void CheckForOpenGiftClaimCommand::onClose() {
    if (pending()) core().proxy<OpenGiftProxy>().setPendingOpenGiftId(_id);
}

void CheckForOpenGiftClaimCommand::openMachine(const std::string& id) {
    auto& slots = core().proxy<SlotsProxy>();
    const auto slot = slots.getSlotById(id);
    if (!slot)
        return logger<CheckForOpenGiftClaimCommand>().error(
            JollyreelErrors::GIFT_SLOT_DOES_NOT_EXIST.raise(" slot id:" + id)->toString());
    const SlotPlayableStatus status(core());
    if (!status.isLevelLocked(*slot) && !status.isP2PLocked(*slot)) return;
    core().proxy<PlayerProfileProxy>().unlockedSlots().push_back(id);
    slots.giftedSlotIds.push_back(id);
    send(NotesLobby::REBUILD_LOBBY_ICONS);
}

void bindOpenGifts(rt::Core& core) {
    core.bind<CheckForOpenGiftClaimCommand>(NotesStartup::CHECK_CLAIM_OPEN_GIFT);
}

}  // namespace kelo
