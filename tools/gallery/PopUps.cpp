#include "gallery/PopUps.hpp"

#include "common/contracts/Device.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "features/account/AccountOverlay.hpp"
#include "features/achievements/AchievementsOverlay.hpp"
#include "features/achievements/BadgeGrowl.hpp"
#include "features/achievements/TrophyUnlockedOverlay.hpp"
#include "features/dailyspin/DailySpinResultsOverlay.hpp"
#include "features/gifts/GiftsOverlay.hpp"
#include "features/leaderboards/LeaderboardPanel.hpp"
#include "features/levelup/LevelUpOverlay.hpp"
#include "features/lobby/screen/DownloadSlotOverlay.hpp"
#include "features/lobby/screen/LevelLockOverlay.hpp"
#include "features/lobby/screen/SlotOverlays.hpp"
#include "features/profile/ProfileBar.hpp"
#include "features/settings/SettingsOverlay.hpp"
#include "features/social/FriendSelector.hpp"
#include "features/social/MergePrompt.hpp"
#include "features/social/Permissions.hpp"
#include "features/welcome/NewUserWelcome.hpp"
#include "gallery/Machines.hpp"
#include "gallery/StoreExhibits.hpp"
#include "gallery/VipExhibits.hpp"
#include "kit/Skin.hpp"
#include "model/locale/Locale.hpp"
#include "model/offers/Offers.hpp"
#include "runtime/display/Stage.hpp"
#include "services/loads/AppFiles.hpp"
#include "shell/growl/GrowlView.hpp"
#include "shell/overlay/MessageOverlays.hpp"
#include "shell/overlay/OverlayContainer.hpp"
#include "shell/overlay/PictureOverlays.hpp"
#include "shell/screen/AssetsManagerProxy.hpp"
#include "shell/screen/CommonControls.hpp"
#include "shell/screen/ViewState.hpp"
#include "texture_ids.hpp"

namespace gallery {

using namespace kelo;
using namespace rt;

namespace {

Container& scene() {  // in the design's units
    return static_cast<Container&>(stage().root().childAt(0));
}

// ---- The exhibits

using Assets = CompatibleAssetsManager;

template <class M = BaseSlotsOverlayMediator>
void show(Core& core, const Ref<BaseSlotsOverlayView>& view,
          const BaseSlotsOverlayMediator::Answer& action = {}) {
    core.proxy<OverlayProxy>().addOverlay(make<M>(M::uniqueMediatorName(), view, action));
}

void showMessage(Core& core, const Assets& assets, const char* title, const char* text,
                 const char* icon = "") {
    show(core,
         make<SimpleMessageOverlay>(
             assets, Message{.title = kelo::gettext(title), .text = kelo::gettext(text), .icon = icon}));
}

void showUpdate(Core& core, const Assets& assets) {
    showMessage(core, assets, "_errorGameSpecOutOfDateTitle", "_errorGameSpecOutOfDateMessage");
}

void showNoConnection(Core& core, const Assets& assets) {
    showMessage(core, assets, "errorFatalNoConnectivity", "errorFatalNoConnectivityDescription");
}

void showQuestion(Core& core, const Assets& assets) {
    show(core, make<SimpleMessageOverlay>(
                   assets, Message{.title = "New slot unlocked!",
                                   .text = "You have unlocked a new slot. Give it a spin!",
                                   .action = "Play now",
                                   .close = "Later",
                                   .picture = tileOf(assets, squareMachine("canyonrush"), 230)}));
}

void showError(Core& core, const Assets& assets) {
    showMessage(core, assets, "_fatalErrorTitle", "_errorTryAgain", TextureId::POPUP_GFX_ICON_ERROR);
}

void showLongError(Core& core, const Assets& assets) {
    showMessage(core, assets, "_errorPaymentTitle", "_errorPaymentMessage", TextureId::POPUP_GFX_ICON_ERROR);
}

// In the app, the player can't close these two.
void showOldApp(Core& core, const Assets& assets) {
    auto view =
        make<ApplicationOutOfDateOverlay>(assets, Message{.title = kelo::gettext("_errorGameOutOfDateTitle"),
                                                          .text = kelo::gettext("_errorGameOutOfDateMessage"),
                                                          .icon = TextureId::POPUP_GFX_ICON_INFO});
    view->removeCloseButton();
    show<ApplicationOutOfDateOverlayMediator>(core, view, NotesOverlay::OVERLAY_CLOSED);
}

void showClosedApp(Core& core, const Assets& assets) {
    show(core, make<ApplicationClosedOverlayView>(assets, kelo::gettext("_errorGameOfflineDefaultMessage")),
         NotesOverlay::OVERLAY_CLOSED);
}

void showOldSystem(Core& core, const Assets&) {
    core.send(NotesShowSlotsOverlay::SHOW_ANDROID_SDK_UPDATE_REQUIRED_FOR_SLOT);
}

template <bool isGuest>
void showSettings(Core& core, const Assets& assets) {
    show(core, make<SettingsOverlayView>(assets, SettingsOverlayView::Facts{.isGuest = isGuest,
                                                                            .isMute = !isGuest,
                                                                            .playerId = "48 217 093",
                                                                            .version = "1.0.0"}));
}

void showRating(Core& core, const Assets&) {
    core.send(NotesShowSlotsOverlay::SHOW_RATE_ME_OVERLAY);
}

// The sign-in page of the login pop-up. Its back button closes the pop-up, and every password is wrong.
void showSignIn(Core& core, const Assets& assets) {
    auto overlay = make<HollinLoginOverlay>(assets, embeddedAssetsDirectory() / "hlnlogin");
    overlay->sigLoaded.once(overlay.get(), [overlay = overlay.get()] {
        auto page = make<HlnLoginView>(overlay->assets(), BaseSlotsOverlayView::stageDimensions, true);
        overlay->showView(page);
        auto typed = make<HollinLoginCredentials>("ana@example.com", Secret("sesame"));
        page->updateViewForState({}, *typed);
        page->sigAction.add(page.get(), [page = page.get(), typed] {
            loop().after(page, 2_s, [page, typed] {
                page->updateViewForState(HlnFeedback::HLN_FEEDBACK_WRONG_PASS, *typed);
            });
        });
        overlay->sigBack.add(overlay, [overlay] { overlay->sigClosed.dispatch(); });
    });
    show(core, overlay);
}

void showThree(Core& core, const Assets& assets) {
    for (auto open : {showError, showUpdate, showNoConnection}) open(core, assets);
}

void showSaveProgress(Core& core, const Assets& assets) {
    show(core, make<MergeAccountPromptOverlay>(assets));
}

void showPermission(Core& core, const Assets& assets, const char* permission, const char* icon,
                    bool mayBeSuppressed) {
    const std::string keys = std::string("permissions.") + permission;
    show(core,
         make<PermissionsRequestOverlay>(assets,
                                         Message{.title = kelo::gettext(keys + ".title"),
                                                 .text = kelo::gettext(keys + ".text"),
                                                 .action = kelo::gettext(keys + ".button"),
                                                 .picture = CompatibleDisplayFactory(assets).getImage(icon)},
                                         mayBeSuppressed));
}

void showEmailPermission(Core& core, const Assets& assets) {
    showPermission(core, assets, "email", TextureId::POPUP_GFX_PERMS_EMAIL_BDAY, false);
}

void showFriendsPermission(Core& core, const Assets& assets) {
    showPermission(core, assets, "user_friends.invites", TextureId::POPUP_GFX_PERMS_FRIENDS, false);
}

void showPublishPermission(Core& core, const Assets& assets) {
    showPermission(core, assets, "publish_actions", TextureId::POPUP_GFX_PERMS_PUBLISH, true);
}

kelo::Friends friendsOf(int count) {
    constexpr const char* NAMES[] = {"Ana Moreno", "Dario Conti", "Greta Holm", "Hugo Lind", "Kira Novak"};
    kelo::Friends friends;
    for (int i = 0; i < count; ++i) {
        const std::string name = NAMES[std::size_t(i) % std::size(NAMES)];
        friends.push_back(make<Q9PlatformFriendVO>());
        friends.back()->platformProfileId = std::to_string(i);
        friends.back()->firstName = name.substr(0, name.find(' '));
        friends.back()->lastName = name.substr(name.find(' ') + 1);
    }
    return friends;
}

void showGifts(Core& core, const Assets& assets) {
    show(core, make<CoinGiftAcceptOverlayView>(assets, friendsOf(5)));
}

void showFriendSelector(Core& core, const Assets& assets) {
    const auto friends = friendsOf(48);
    show(core, make<MultiFriendSelectorOverlayView>(
                   assets, FriendSelectorSetupVO{.title = kelo::gettext("giftSendFreeCoinsTitle"),
                                                 .buttonText = kelo::gettext("giftSendFreeCoinsButtonLabel"),
                                                 .instructionsText = kelo::gettext("sendGiftDescription2"),
                                                 .viralTag = "",
                                                 .friends = friends,
                                                 .allFriends = friends,
                                                 .filterTitle = kelo::gettext("giftPlayerFilter"),
                                                 .exclusion = {"4"},
                                                 .preselected = {friends[0], friends[1], friends[3]},
                                                 .maxNumber = 50}));
}

void showAllInvited(Core& core, const Assets&) {
    core.send(NotesShowSlotsOverlay::SHOW_NO_MORE_INVITES_OVERLAY);
}

void showToast(Core& core, const Assets& assets) {
    auto toast = make<BaseSlotsGrowlView>(assets);
    toast->slides = true;
    auto text = toast->add(
        make<Text>(Size{toast->bgDimension.x, toast->childAt(0).height()}, bold(24), "Well done!"));
    text->setTouchable(false);
    core.proxy<GrowlProxy>().addGrowl(make<BaseGrowlMediator>(toast));
}

Ref<AchievementModel> awardOf(const char* id, const char* machine, double goal, unsigned count) {
    auto definition = make<AchievementVO>();
    definition->AchievementType = id;
    definition->GameSkin = machine;
    definition->IsTrophy = !*machine;
    definition->BonusCount = goal;
    definition->BonusCoins = 500'000;
    return make<AchievementModel>(definition, count);
}

Path pictureOf(const AchievementModel& award) {
    const Path all = kit::package().parent() / "static" / "images" / "achievements",
               folder = award.slotId().empty() ? all / "trophies" / "zuvovidiraz"
                                               : all / "badges" / award.slotId();
    return folder / (award.id() + ".png");
}

template <unsigned count>
void showBadge(Core& core, const Assets& assets) {
    auto badge = awardOf("CanyonFreeSpins", "canyonrush", 3, count);
    auto toast = make<BadgeProgressGrowl>(assets, badge, pictureOf(*badge), true);
    toast->slides = true;
    core.proxy<GrowlProxy>().addGrowl(make<BaseGrowlMediator>(toast));
}

template <bool isGuest>
void showTrophy(Core& core, const Assets& assets) {
    auto trophy = awardOf("ChartTopper", "", 1, 1);
    const TrophyTexts texts{"CHART TOPPER!", kelo::gettext("descriptionMessage_ChartTopper"),
                            isGuest ? "" : "Share 500 free chips with the first 5 friends"};
    show(core, make<TrophyUnlockedOverlay>(assets, trophy, pictureOf(*trophy), texts));
}

template <AchievementType tab>
void showAwards(Core& core, const Assets& assets) {
    constexpr const char* TROPHIES[] = {
        "FirstStep",  "Gifter",      "Buddy",         "CrowdPleaser", "Socialite", "Networker",  "MoneyBags",
        "CleanUpJob", "MasterClass", "GoTheDistance", "TheBanker",    "ReelFever", "ChartTopper"};
    AchievementsAndTrophiesOverlayView::Contents contents{.pictures = pictureOf};
    unsigned count = 0;
    for (const char* id : TROPHIES) contents.trophies.push_back(awardOf(id, "", 5, count++ * 3 % 8));
    BadgePage page{.slotId = "canyonrush",
                   .picture = *squareMachine("canyonrush")->picture,
                   .requiredLevel = 12,
                   .badges = {awardOf("CanyonFreeSpins", "canyonrush", 3, 3),
                              awardOf("CanyonBigWins", "canyonrush", 3, 1)},
                   .unlocked = 1,
                   .total = 2};
    contents.pages = {page, page};
    contents.pages[1].isLocked = true;
    auto view = make<AchievementsAndTrophiesOverlayView>(assets, contents, tab);
    view->sigChosen.add(view.get(), [view = view.get()](const Ref<AchievementModel>& award) {
        view->setTexts(award->id(), "Win three rounds of free spins.");
    });
    show(core, view);
}

void showDownload(Core& core, const Assets& assets) {
    show(core, make<DownloadSlotOverlay>(assets, squareMachine("frostfox")));
}

void showFailure(Core& core, const Assets& assets) {
    show(core, make<SimpleMessageOverlay>(assets, Message{.title = kelo::gettext("_errorSlotDownloadTitle"),
                                                          .text = kelo::gettext("_errorSlotDownloadMessage",
                                                                                {{"slotName", "Frost Fox"}}),
                                                          .icon = TextureId::POPUP_GFX_ICON_INFO}));
}

void showReady(Core& core, const Assets& assets) {
    auto view = make<DownloadSlotOverlay>(assets, squareMachine("frostfox"));
    show(core, view);
    view->show(DownloadSlotOverlay::State::ready);
}

void showPrice(Core& core, const Assets& assets) {
    auto machine = squareMachine("dragonbakery", {.isLevelLocked = true, .isPurchasable = true});
    auto key = make<IPurchasableItem>();
    key->nominalValueAsString = "$4.99";
    key->vipTierPointsAwardForPurchase = 500;
    show(core, make<SlotLevelLockedOverlay>(assets, *machine, tileOf(assets, machine, 304), key));
}

void showPremium(Core& core, const Assets& assets) {
    show(core, make<SlotP2PLockedOverlay>(assets,
                                          Message{.title = kelo::gettext("_lobby_premium_slot"),
                                                  .text = kelo::gettext("_lobby_premium_slot_description"),
                                                  .action = kelo::gettext("vip.base.buyCoins")},
                                          squareMachine("pearlreef")));
}

void showUnlocked(Core& core, const Assets& assets) {
    core.proxy<OverlayProxy>().addOverlay(make<UnlockedSlotOverlayMediator>(
        make<UnlockedSlotOverlay>(assets, std::vector{squareMachine("frogroyal")})));
}

void showWelcome(Core& core, const Assets& assets) {
    core.proxy<MobileAssetsManagerProxy>().whenLoaded(AssetSet::newUser, &core, [&core, &assets] {
        show(core, make<NewUserWelcomeOverlayView>(
                       assets, *core.proxy<MobileAssetsManagerProxy>().find(AssetSet::newUser), "10,000"));
    });
}

void showLevelUp(Core& core, const Assets& assets) {
    show(core, make<LevelUpOverlay>(assets, 12, 250000, "Share 500 free chips with the first 10 friends"));
}

// Players with an account of the operator can't share anything.
void showLevelWithPoints(Core& core, const Assets& assets) {
    show(core, make<LevelUpOverlay>(assets, 12, 250000, "", make<RewardComponent>(assets, "gold", 25)));
}

template <DailySpinResultsOverlay::Invitation invitation>
void showDailyPrize(Core& core, const Assets& assets) {
    const DailySpinPrizeDetails prize{.totalAmount = 1'487'500,
                                      .parts = {{"Today's prize", 500'000},
                                                {"Level 9", 90'000},
                                                {"Friends", 0},
                                                {"Day 3 in a row", 600'000}},
                                      .multiplier = 1.25,
                                      .tier = "GOLD"};
    show(core, make<DailySpinResultsOverlay>(assets, prize, invitation, true));
}

List<Leader> leaders() {
    constexpr const char* NAMES[] = {"Greta", "Nina", "Dario", "Ana", "Kira", "Hugo", "Ben", "Elif", "Finn"};
    List<Leader> all = std::vector<Ref<Leader>>();
    for (const char* name : NAMES) {
        const int rank = int(all.size()) + 1;
        all.push_back(make<Leader>());
        all.back()->FirstName = name;
        all.back()->Rank = rank;
        all.back()->Level = unsigned(42 - 3 * rank);
        all.back()->Score = 128'450'000. / rank;
    }
    return all;
}

template <bool mayShowFriends>
void showLeaderboard(Core&, const Assets& assets) {
    auto board =
        scene().add(make<CompatibleFacebookLeaderboardView>(assets, GpuUtils::getStageBounds(scene())));
    auto open = [board = board.get()](LeaderboardTab tab) {
        board->open(tab);
        board->showLeaders(leaders());
    };
    board->sigTabChosen.add(board.get(), open);
    board->sigAllow.add(board.get(), [open] { open(LeaderboardTab::FRIENDS); });
    board->sigClosed.add(board.get(), [board = board.get()] { board->leave(); });
    mayShowFriends ? board->showLeaders(leaders()) : board->askForFriends();
}

// Profile bars in all their states, one below the other. A tap closes the page.
void showProfileBars(Core&, const Assets& assets) {
    constexpr double SPACE = 40;
    struct State {
        const char* text;
        double coins;
        unsigned level;
        VipTab::Standing standing = {};
        BuyButton::Flags buy = {};
        bool isAtStart = false, isInSlot = false;
    };
    const State states[] = {
        {.text = "Lobby at its start, no VIP data yet", .coins = 10'000, .level = 1, .isAtStart = true},
        {.text = "Lobby scrolled, free chips ready",
         .coins = 1'254'300,
         .level = 27,
         .standing = {"gold"},
         .buy = {.hasBonus = true}},
        {.text = "Plus mode on",
         .coins = 1'254'300,
         .level = 27,
         .standing = {"gold", true},
         .buy = {.isPlusActive = true}},
        {.text = "Last day of plus: the red mark blinks",
         .coins = 1'254'300,
         .level = 27,
         .standing = {"gold", true, true},
         .buy = {.isPlusActive = true}},
        {.text = "In a slot", .coins = 96'204'150, .level = 143, .standing = {"sapphire"}, .isInSlot = true}};
    const Rect area = GpuUtils::getStageBounds(scene());
    auto page = scene().add(make<Container>());
    page->name = "close";
    auto ground = page->add(make<Image>(Size{area.width, area.height}, 0x7A1F22));
    ground->setX(area.x);
    double y = 0;
    for (const State& state : states) {
        auto bar = page->add(make<ProfileBar>(assets, area));
        bar->makeRoomForSlot(state.isInSlot);
        bar->setY(y);
        bar->lobbyButton->setVisible(state.isInSlot);
        bar->homeButton->setVisible(!state.isInSlot);
        bar->homeButton->setAlpha(state.isAtStart ? 0.5 : 1);
        bar->settingsButton->setVisible(!state.isInSlot);
        bar->balance->update(100 * state.coins, false);
        bar->balance->buyCoinsButton()->updateFlags(state.buy);
        bar->levelProgress->update({.currentLevel = state.level,
                                    .currentXp = state.isAtStart ? 0. : 55,
                                    .xpRequiredForNextLevel = 100},
                                   false);
        bar->vipTab->show(state.standing);
        y += phoneOrTablet(88, 60);
        TextStyle style = bold(22);
        style.align = Align::left;
        auto text = page->add(make<Text>(Size{area.width, SPACE}, style, state.text));
        text->setPosition({area.x + SPACE / 2, std::exchange(y, y + SPACE)});
    }
    onTap(*page, page.get(), [page = page.get()] { page->leave(); });
}

constexpr struct {
    const char* card;
    const char* button;
    void (*open)(Core& core, const Assets& assets);
    const char* picture = nullptr;  // null: named after the button
} EXHIBITS[] = {
    {"Messages", "UPDATE", showUpdate, "message-update"},
    {"Messages", "NO CONNECTION", showNoConnection, "message-offline"},
    {"Messages", "QUESTION", showQuestion, "message-question"},
    {"With an icon", "ERROR", showError, "message-error"},
    {"With an icon", "LONG ERROR", showLongError, "message-long"},
    {"With an icon", "OLD APP", showOldApp},
    {"Accounts", "SAVE PROGRESS", showSaveProgress},
    {"Accounts", "SIGN-IN", showSignIn},
    {"Permissions", "E-MAIL", showEmailPermission, "permission-email"},
    {"Permissions", "FRIENDS LIST", showFriendsPermission, "permission-friends"},
    {"Permissions", "POSTS", showPublishPermission, "permission-publish"},
    {"Machines", "DOWNLOAD", showDownload, "lobby-download"},
    {"Machines", "READY", showReady},
    {"Machines", "FAILURE", showFailure, "lobby-download-failed"},
    {"Locks", "PRICE", showPrice, "lobby-level-unlock-now"},
    {"Locks", "PREMIUM", showPremium, "lobby-premium"},
    {"Locks", "UNLOCKED", showUnlocked, "lobby-unlocked"},
    {"Players", "WELCOME", showWelcome},
    {"Players", "LEVEL UP", showLevelUp},
    {"Players", "LEVEL AND POINTS", showLevelWithPoints},
    {"Days", "DAILY PRIZE", showDailyPrize<DailySpinResultsOverlay::Invitation::SHOW_FRIENDS>},
    {"Days", "PRIZE OF A GUEST", showDailyPrize<DailySpinResultsOverlay::Invitation::CONNECT>},
    {"Days", "PROFILE BARS", showProfileBars, "profile-bar"},
    {"Friends", "GIFTS", showGifts},
    {"Friends", "SEND GIFTS", showFriendSelector},
    {"Friends", "ALL INVITED", showAllInvited, "invites-sent"},
    {"Tiers", "TIERS", showTiers, "vip-overview"},
    {"Tiers", "TOP TIER", showTopTier},
    {"Benefits", "BENEFITS", showBenefits},
    {"Benefits", "PLUS BENEFITS", showPlusBenefits},
    {"Benefits", "NO VIP DATA", showNoVipData, "vip-missing"},
    {"New members", "NEW TIER", showNewTier, "vip-new-tier"},
    {"New members", "WELCOME TO VIP", showVipWelcome, "vip-welcome"},
    {"Presents", "CHIPS PRESENT", showChipsPresent, "comp-coins"},
    {"Presents", "ONE PRESENT", showOnePresent},
    {"Presents", "POINTS PRESENT", showPointsPresent, "comp-points"},
    {"Presents", "SLOT PRESENT", showSlotPresent, "comp-slot"},
    {"Plus mode", "PLUS INFO", showPlusInfo, "plus-info"},
    {"Plus mode", "PLUS BOOST", showPlusBoost, "plus-boost"},
    {"Plus mode", "PLUS ENDED", showPlusEnded, "plus-finished"},
    {"Plus mode goes", "PLUS RUNNING OUT", showPlusRunningOut, "plus-running-out"},
    {"Plus mode goes", "PLUS REMINDER", showPlusReminder, "plus-reminder"},
    {"Plus mode goes", "MORE ON PLUS", showTellMeMore, "plus-tell-me-more"},
    {"Plus toasts", "PLUS GROWL", showPlusGrowl, "plus-growl"},
    {"Plus toasts", "PLUS WARNING", showPlusWarning, "plus-growl-five-minutes"},
    {"Pictures", "CLOSED APP", showClosedApp},
    {"Pictures", "OLD SYSTEM", showOldSystem},
    {"Settings", "OF A GUEST", showSettings<true>},
    {"Settings", "OF A PLAYER", showSettings<false>},
    {"Settings", "RATING", showRating},
    {"Store", "STORE", showStore, "store"},
    {"Store", "STORE IN PLUS MODE", showPlusStore},
    {"Store", "HOURLY BONUS", showBonusInStore, "store-collect-tip"},
    {"Store", "NOT ENOUGH CHIPS", showNoChips, "not-enough-chips"},
    {"Purchases", "NO OFFERS", showNoOffers, "store-no-offers"},
    {"Purchases", "PROCESSING", showProcessing, "store-processing"},
    {"Purchases", "PURCHASE", showPurchase},
    {"Purchases", "SLOT BOUGHT", showBoughtSlot, "slot-bought"},
    {"One after the other", "THREE", showThree},
    {"Toasts", "TOAST", showToast},
    {"Toasts", "BADGE STEP", showBadge<2>},
    {"Toasts", "BADGE", showBadge<3>, "badge-toast-unlocked"},
    {"Awards", "TROPHY", showTrophy<false>, "trophy-unlocked"},
    {"Awards", "TROPHY OF A GUEST", showTrophy<true>},
    {"Awards", "ALL TROPHIES", showAwards<AchievementType::TROPHY>},
    {"Awards", "ALL BADGES", showAwards<AchievementType::BADGE>},
    {"Leaderboard", "BEST FRIENDS", showLeaderboard<true>},
    {"Leaderboard", "HIDDEN FRIENDS", showLeaderboard<false>, "leaderboard-permission"},
};

}  // namespace

// ---- The page

PopUps::PopUps(Core& core, const Assets& assets, Size size)
    : Page("Pop-ups", size, 8), _core(core), _assets(assets) {}

void PopUps::init() {
    constexpr double MARGIN = 12, ROW = 54, ROWS = 3, SCALE = 0.75;
    ButtonStyle style = CommonButtons().defaultSmall;
    style.totalWidth = int((_card.width - 2 * MARGIN) / SCALE);
    std::string_view title;
    Container* card = nullptr;
    double y = 0;
    for (const auto& exhibit : EXHIBITS) {
        if (exhibit.card != std::exchange(title, exhibit.card) || y == ROWS * ROW) {
            card = &addCard(exhibit.card);
            y = 0;
        }
        auto button = card->add(CompatibleDisplayFactory(_assets).getScalableButton(style, exhibit.button));
        button->setPosition({MARGIN, std::exchange(y, y + ROW)});
        button->setScale(SCALE);
        button->sigClick.add(this, [this, open = exhibit.open] { open(_core, _assets); });
    }
}

std::vector<PopUps::Sight> PopUps::sights() {
    std::vector<Sight> sights;
    for (const auto& exhibit : EXHIBITS)
        sights.push_back(
            {exhibit.button, exhibit.picture ? exhibit.picture : "pop-up " + std::string(exhibit.button)});
    return sights;
}

void addQueues(Core& core, const Ref<Assets>& assets, const Path& pictures, Container& scene) {
    core.add(make<ViewStateProxy>());
    core.add(make<OverlayProxy>());
    core.add(make<GrowlProxy>());
    core.add(make<MobileAssetsManagerProxy>(assets, pictures));
    const Rect area = GpuUtils::getStageBounds(scene);
    core.add(make<GrowlContainerMediator>(scene.add(make<GrowlContainerView>(area))));
    core.add(make<OverlayContainerMediator>(scene.add(make<OverlayContainerView>(area))));
}

}  // namespace gallery
