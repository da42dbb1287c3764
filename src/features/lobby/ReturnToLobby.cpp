#include "features/lobby/ReturnToLobby.hpp"

#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "features/advertising/Advertising.hpp"
#include "model/app/CachedData.hpp"
#include "model/machines/Slots.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/screen/ViewState.hpp"

namespace kelo {

void ReturnToLobbyAutoPromptsCommand::run() {
    if (isPlaying(core().proxy<ViewStateProxy>().gameState())) return;  // on the way to another machine
    auto& session = core().proxy<MobileSessionProxy>();
    for (const auto& slot : core().proxy<SlotsProxy>().slots()) slot->isReadyAndNotYetPlayed = false;
    if (session.isAllowedToShowVipIntro && !std::exchange(session.isVipIntroDisplayed, true))
        send(NotesVip::SHOW_VIP_WELCOME_SCREEN_OVERLAY);
    const bool hasWon = takeBigWin();
    if (!session.isRateUsDisplayed && (hasWon || session.isAllowedToShowRateUs)) return askForRating();
    if (hasWon || session.slotsPlayedCount > 0)
        send(NotesFacebook::CHECK_FOR_EMAIL_BIRTHDAY_PERMISSIONS_PROMPT);
}

bool ReturnToLobbyAutoPromptsCommand::takeBigWin() {
    constexpr unsigned LEVEL = 12;
    auto& data = core().proxy<MobileCachedDataProxy>();
    if (core().proxy<PlayerProfileProxy>().playerProfile()->Level < LEVEL ||
        core().proxy<AdvertisersProxy>().isShowingInterstitial() ||  // the question waits for a later return
        data.retrieve(CachedSetting::BIG_WIN_EARNED) != "true")
        return false;
    data.store(CachedSetting::BIG_WIN_EARNED, "false");
    return true;
}

void ReturnToLobbyAutoPromptsCommand::askForRating() {
    core().proxy<MobileSessionProxy>().isRateUsDisplayed = true;
    send(NotesShowSlotsOverlay::SHOW_RATE_ME_OVERLAY);
}

}  // namespace kelo
