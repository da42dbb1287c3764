#include "features/lobby/Navigation.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "common/utils/Text.hpp"
#include "features/lobby/LobbyItems.hpp"
#include "features/lobby/screen/Tutorial.hpp"
#include "features/vip/VipOverlayState.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/LaunchInfo.hpp"
#include "model/awards/Achievements.hpp"
#include "model/machines/SlotLoads.hpp"
#include "model/offers/OfferLoads.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/screen/ViewState.hpp"

namespace kelo {

namespace {

using rt::Notification;

enum Trait { FOR_FACEBOOK = 1, CLOSES_OVERLAYS = 2, CANCELS_TUTORIAL = 4 };

struct Way {
    std::vector<std::string_view> actions, parameters;  // no parameters: any will do
    int traits;
    std::vector<Notification> notes;
};

Notification vipPage(VipOverlayState page) {
    return {NotesVip::SHOW_VIP_OVERLAY, rt::make<VipOverlayVO>(page)};
}

std::vector<Way> ways() {
    using namespace DeepLink;
    return {
        {{ACTION_HOME, ACTION_LOBBY}, {}, 0, {NotesViewState::GO_TO_LOBBY_SCREEN}},
        {{ACTION_CART, ACTION_COIN_CART},
         {"", PARAM_CART_COINS},
         CLOSES_OVERLAYS | CANCELS_TUTORIAL,
         {Notification(NotesPayment::OPEN_PAYMENT_OFFERS, {})}},
        {{ACTION_GIFTS},
         {"", PARAM_GIFTS_COINS},
         FOR_FACEBOOK | CLOSES_OVERLAYS | CANCELS_TUTORIAL,
         {NotesSocial::SHARE_COINS_VIA_FRIEND_SELECTOR}},
        {{ACTION_INVITES}, {PARAM_INVITES_EMAIL}, CLOSES_OVERLAYS, {NotesSettings::SEND_APP_BY_EMAIL}},
        {{ACTION_INVITES},
         {PARAM_INVITES_FACEBOOK},
         FOR_FACEBOOK | CLOSES_OVERLAYS | CANCELS_TUTORIAL,
         {Notification(NotesSocial::INVITE_FRIENDS, {})}},
        {{ACTION_LEADERBOARD},
         {PARAM_LEADERBOARD_FRIENDS},
         FOR_FACEBOOK | CANCELS_TUTORIAL,
         {NotesLeaderboard::SHOW_LEADERBOARD, NotesLeaderboard::FETCH_FRIENDS_LEADERBOARD}},
        {{ACTION_LEADERBOARD},
         {PARAM_LEADERBOARD_WORLD},
         FOR_FACEBOOK | CANCELS_TUTORIAL,
         {NotesLeaderboard::SHOW_LEADERBOARD, NotesLeaderboard::FETCH_WORLD_LEADERBOARD}},
        {{ACTION_VIP}, {"", PARAM_VIP_OVERVIEW}, CLOSES_OVERLAYS, {vipPage(VipOverlayState::OVERVIEW_STATE)}},
        {{ACTION_VIP}, {PARAM_VIP_BENEFITS}, CLOSES_OVERLAYS, {vipPage(VipOverlayState::BENEFITS_STATE)}},
        {{ACTION_VIP}, {PARAM_VIP_FAQ}, CLOSES_OVERLAYS, {vipPage(VipOverlayState::FAQ_STATE)}},
        {{ACTION_TROPHIES},
         {},
         CLOSES_OVERLAYS | CANCELS_TUTORIAL,
         {Notification(NotesShowSlotsOverlay::SHOW_ACHIEVEMENTS_OVERLAY, AchievementType::TROPHY)}},
        {{ACTION_BADGES},
         {},
         CLOSES_OVERLAYS | CANCELS_TUTORIAL,
         {Notification(NotesShowSlotsOverlay::SHOW_ACHIEVEMENTS_OVERLAY, AchievementType::BADGE)}},
        {{ACTION_SETTINGS}, {}, CLOSES_OVERLAYS, {NotesShowSlotsOverlay::SHOW_SETTINGS_OVERLAY}},
    };
}

bool contains(const std::vector<std::string_view>& words, std::string_view word) {
    return std::find(words.begin(), words.end(), word) != words.end();
}

class MobileNavigateToPathCommand : public rt::Simple<std::string> {
    void run(std::string path) override {
        if (path.starts_with('/')) path.erase(0, 1);
        if (path.ends_with('/')) path.pop_back();
        const std::vector<std::string> words = StringTools::split(path, '/');
        const std::string action = words.empty() ? "" : StringTools::toLowerCase(words[0]),
                          parameter = words.size() > 1 ? words[1] : "";
        const std::string obstacle = follow(action, parameter);
        if (!obstacle.empty())
            logger<MobileNavigateToPathCommand>().warning("Path not handled: '" + path + "'  Reason: '" +
                                                          obstacle + "'");
    }

    // Returns the reason if the path can't be followed, or else an empty text.
    std::string follow(const std::string& action, const std::string& parameter) {
        const GameState screen = core().proxy<ViewStateProxy>().gameState();
        if (screen == GameState::STARTUP || screen == GameState::LOGIN) return "Not logged in";
        if (action == DeepLink::ACTION_SLOT || action == DeepLink::ACTION_GAME) return openSlot(parameter);
        if (action == DeepLink::ACTION_PURCHASE) return buy(parameter);
        if (action == DeepLink::ACTION_BADGES && !parameter.empty() &&
            !core().proxy<LobbyIconsProxy>().getSlotItem(parameter))
            return "Invalid game id";
        for (const Way& way : ways())
            if (contains(way.actions, action) &&
                (way.parameters.empty() || contains(way.parameters, parameter)))
                return take(way);
        return "Unhandled path";
    }

    std::string openSlot(const std::string& id) {
        if (id.empty()) return "No game id supplied";
        if (!core().proxy<ApplicationStatusProxy>().isActive) {  // no screen is built before the return
            core().proxy<LaunchInfoProxy>().stashDeepLinkLaunchInfo("slot/" + id);
            return {};
        }
        if (!openMachine(core(), id)) return "No such game";
        core().proxy<TutorialProxy>().isCancelled = true;
        const auto slot = core().proxy<SlotsProxy>().getSlotById(id);
        slot->opensByItself = core().proxy<MobileSessionProxy>().debugToolsEnabled() && !slot->isDownloaded();
        return {};
    }

    // If several offers contain the item, the last one counts.
    std::string buy(const std::string& sku) {
        if (sku.empty()) return "No sku supplied for purchase";
        Ref<IPurchasableItem> item;
        if (const Ref<PaymentsData>& data = core().proxy<PaymentsProxy>().paymentsData())
            for (const Ref<PurchaseOffer>& offer : data->purchaseOffers) {
                auto found = std::ranges::find_if(offer->options(),
                                                  [&](const auto& option) { return option->sku == sku; });
                if (found != offer->options().end()) item = *found;
            }
        if (!item) return "Cannot find sku in purchasable item";
        send(NotesPayment::MAKE_PAYMENT, item);
        return {};
    }

    std::string take(const Way& way) {
        if (way.traits & FOR_FACEBOOK && !core().proxy<MobileSessionProxy>().isFacebookUser())
            return "Not Facebook user";
        if (way.traits & CANCELS_TUTORIAL) core().proxy<TutorialProxy>().isCancelled = true;
        if (way.traits & CLOSES_OVERLAYS) core().proxy<OverlayProxy>().closeAll();
        for (const Notification& note : way.notes) send(note);
        return {};
    }
};

}  // namespace

bool openMachine(rt::Core& core, std::string_view id) {
    const auto tile = core.proxy<LobbyIconsProxy>().getSlotItem(id);
    if (tile && !core.proxy<SlotLoadManagerProxy>().isAwaited(*tile->slot))
        core.send(NotesLobby::SLOT_ICON_SELECTED, tile);
    return bool(tile);
}

void CheckForDeeplinkCommand::run() {
    std::string link = core().proxy<LaunchInfoProxy>().consumeDeepLinkLaunchInfo();
    if (link.empty()) return;
    if (link.find('/') == link.npos)
        if (std::size_t hyphen = link.find('-'); hyphen != link.npos) link[hyphen] = '/';
    send(NotesApplication::NAVIGATE_TO_PATH, link);
}

void bindNavigation(rt::Core& core) {
    core.bind<MobileNavigateToPathCommand>(NotesApplication::NAVIGATE_TO_PATH);
}

}  // namespace kelo
