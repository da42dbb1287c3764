#include "features/social/MergePrompt.hpp"

#include <cmath>
#include <numbers>

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "features/payments/ProcessedPurchases.hpp"
#include "model/app/CachedData.hpp"
#include "model/locale/Locale.hpp"
#include "model/player/Balance.hpp"
#include "model/player/LevelProgress.hpp"
#include "runtime/display/Tween.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/screen/StartupItems.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- The view

SKINNABLE(MergeAccountPromptOverlay, BaseSlotsOverlayView,
          "com.kelo.mobile.slots.nox.view.login::MergeAccountPromptOverlay", btnFacebookLoginFont,
          topTitleFont, topSecondLineTitleFont, btnPromptFont, tfNegativeFont, tfContinueGuestFont,
          tfLearnMoreFont, fbLoginBtn, emailLoginBtn, panelYPos, topTitleYOffset, bottomTitleYOffset,
          connectYPos, connectYPosBelowRows, infoPanelsYPos);

Ref<Container> MergeAccountPromptOverlay::createBackground() {
    constexpr double SHADE = 0.7;
    auto background = make<Container>();
    auto black = background->add(getImage(TextureId::MERGE_ACCOUNT_SINGLE_SQUARE_BG));
    black->setWidth(stageDimensions.width);
    black->setHeight(stageDimensions.height);
    black->setAlpha(SHADE);
    return background;
}

void MergeAccountPromptOverlay::init() {
    BaseSlotsOverlayView::init();
    addPitch();
    addConnectButtons();
    addStrip();
}

void MergeAccountPromptOverlay::addPitch() {
    constexpr double RIBBON = 834, FACE = 96, PANEL = 922, PANEL_TOP = 44, LINE = 50;
    _pitch = add(make<Container>());
    const Rect stage{0, 0, panel().width, panel().height},
        coins = getImage(TextureId::MERGE_ACCOUNT_FX_BACKGROUND)->bounds();
    auto rays = _pitch->add(createRays(_assets));
    rays->setPosition({stage.width / 2, coins.height / 2});
    rays->setScale(2.2);
    rays->setAlpha(0.9);
    tween(*rays, 90_s).to(Prop::rotation, 2 * std::numbers::pi).ease(ease::linear).repeat(-1);
    for (const bool isRight : {false, true}) {  // the piles stand at the screen's edges, however wide it is
        auto pile = _pitch->add(make<Container>());
        pile->add(getImage(TextureId::MERGE_ACCOUNT_FX_BACKGROUND));
        pile->setClip(Rect{isRight ? coins.width / 2 : 0, 0, coins.width / 2, coins.height});
        if (isRight) pile->setX(stage.width - coins.width);
    }
    auto put = [&](Ref<Node> part, double y) {
        _pitch->add(*part);
        part->setY(y);
        centreX(*part, stage);
    };
    using Id = TextureId;
    put(getPanel({.ids = {Id::MERGE_ACCOUNT_PANEL_BG_BOTTOM_LEFT, Id::MERGE_ACCOUNT_PANEL_BG_BOTTOM_MIDDLE,
                          Id::MERGE_ACCOUNT_PANEL_BG_BOTTOM_RIGHT}},
                 {PANEL, 0}),
        panelYPos + PANEL_TOP);
    put(getPanel({.ids = {Id::MERGE_ACCOUNT_PANEL_BG_TOP_LEFT, Id::MERGE_ACCOUNT_PANEL_BG_TOP_MIDDLE,
                          Id::MERGE_ACCOUNT_PANEL_BG_TOP_RIGHT}},
                 {RIBBON, 0}),
        panelYPos);
    put(make<Text>(Size{RIBBON, FACE}, topTitleFont, gettext("mergeOverlayTopLine")),
        panelYPos + topTitleYOffset);
    put(make<Text>(Size{PANEL, LINE}, topSecondLineTitleFont, gettext("mergeOverlayBottomLine")),
        panelYPos + bottomTitleYOffset);
    for (const Ref<Node>& part : _pitch->children()) part->setTouchable(false);

    tfLearnMoreFont.underline = true;
    auto why = make<Text>(Size{}, tfLearnMoreFont, gettext("mergeOverlayLearnMore"));
    why->setAutoSize(AutoSize::both);
    put(why, connectYPos + phoneOrTablet(118, 138));
    onTap(*why, this, &MergeAccountPromptOverlay::showBenefits);
}

void MergeAccountPromptOverlay::addConnectButtons() {
    constexpr double LINE = 50, BETWEEN = 36, ICON_GAP = 24;
    const int width = phoneOrTablet(395, 384);
    _connect = add(make<Container>());
    auto addButton = [&](const ButtonSkins& skins, const char* prompt, const char* label, const char* icon,
                         Signal<>& signal) {
        const double x = _connect->children().empty() ? 0 : width + BETWEEN;
        auto above = _connect->add(make<Text>(Size{double(width), LINE}, btnPromptFont, gettext(prompt)));
        above->setPosition({x, -LINE});
        auto button = _connect->add(getScalableButton({skins, btnFacebookLoginFont, width}, label));
        button->setX(x);
        button->setIcon(getImage(icon), Align::left, ICON_GAP);
        button->sigClick.add(this, [this, &signal] { answer(signal); });
    };
    addButton(fbLoginBtn, "mergeOverlayLoginWith", "FACEBOOK", TextureId::LOGIN_ICON_FB_WHITE_BG,
              sigFacebookClick);
    addButton(emailLoginBtn, "mergeOverlayOrSimply", "ENTER EMAIL", TextureId::LOGIN_ICON_EMAIL_WHITE_BG,
              sigEmailClick);
    _connect->setY(connectYPos);
    centreX(*_connect, panel());
}

void MergeAccountPromptOverlay::addStrip() {
    const double guest = phoneOrTablet(362, 332), joint = panel().width - guest;
    auto strip = add(make<Container>());
    auto addPart = [&](const char* id, double x, double width) {
        auto part = strip->add(getImage(id));
        part->setX(x);
        if (width > 0) part->setWidth(width);
        return part;
    };
    addPart(TextureId::MERGE_ACCOUNT_BOTTOM_STRIP_LEFT, 0, joint);
    auto carryOn = addPart(TextureId::MERGE_ACCOUNT_BOTTOM_STRIP_BTN, joint, guest);
    auto edge = addPart(TextureId::MERGE_ACCOUNT_BOTTOM_STRIP_MIDDLE, joint, 0);
    edge->setTouchable(false);
    const double height = strip->height(), y = panel().height - height;
    strip->setY(y);
    addText({0, y, joint, height}, tfNegativeFont, gettext("mergeOverlayNegative"));
    addText({joint + edge->width(), y, guest - edge->width(), height}, tfContinueGuestFont,
            gettext("mergeOverlayContinueAsGuest"));
    onTap(*carryOn, this, [this] { answer(sigClosed); });
}

void MergeAccountPromptOverlay::showBenefits() {
    constexpr double GAP_ON_PHONE = 9, GAP_ON_TABLET = 12;
    constexpr Ms SLIDE = 250_ms, BETWEEN = 60_ms;
    constexpr int ROWS = 4;
    std::exchange(_pitch, nullptr)->close();
    _connect->setY(connectYPosBelowRows);
    for (int i = ROWS; i > 0; --i) {
        const std::string text = "mergeOverlayBenefit" + std::to_string(i);
        auto row =
            add(make<SaveProgressBenefitRow>(_assets, gettext(text + "Title"), gettext(text + "Body")));
        row->setY(infoPanelsYPos - (ROWS - i) * (row->height() + phoneOrTablet(GAP_ON_PHONE, GAP_ON_TABLET)));
        centreX(*row, panel());
        tween(*row, SLIDE).from(Prop::x, -row->width()).delay((i - 1) * BETWEEN);
    }
}

// Takes only one answer, even while the pop-up fades out.
void MergeAccountPromptOverlay::answer(Signal<>& signal) {
    setTouchable(false);
    signal.dispatch();
}

const OverlayTransitions& MergeAccountPromptOverlay::transitions() const {
    static constexpr Ms FADE = 250_ms;
    static const OverlayTransitions FADING{
        [](Node& view) -> Tween& { return tween(view, FADE).from(Prop::alpha, 0); },
        [](Node& view) -> Tween& { return fade(view, 0, FADE); }};
    return FADING;
}

SKINNABLE(SaveProgressBenefitRow, Skinned, "com.kelo.mobile.slots.nox.view.login::SaveProgressBenefitRow",
          titleFont, descriptionFont, cardWidth);

void SaveProgressBenefitRow::init() {
    constexpr double STAR = 34, TEXT = 107, TITLE_HEIGHT = 36;
    applyComponentSkin(*this);
    using Id = TextureId;
    add(getPanel({.ids = {Id::MERGE_ACCOUNT_INFO_PANEL_LEFT, Id::MERGE_ACCOUNT_INFO_PANEL_MIDDLE,
                          Id::MERGE_ACCOUNT_INFO_PANEL_RIGHT}},
                 {double(cardWidth), 0}));
    const Rect area = localBounds();
    auto star = add(getImage(Id::MERGE_ACCOUNT_BENEFIT_STAR));
    star->setX(STAR);
    centreY(*star, area);
    const double top = std::floor(area.height / 2 - TITLE_HEIGHT + 3);
    for (auto [text, font, y] : {std::tuple{&_title, &titleFont, top}, {&_body, &descriptionFont, top + 31}})
        addText({TEXT, y, area.width - TEXT, TITLE_HEIGHT}, *font, *text);
}

// ---- The pop-up

namespace {

class MergeAccountPromptOverlayMediator final : public BaseSlotsOverlayMediator {
public:
    MergeAccountPromptOverlayMediator(Ref<MergeAccountPromptOverlay> view, bool notEnoughCoins,
                                      Ref<Object> startupItem)
        : BaseSlotsOverlayMediator(uniqueMediatorName(), view),
          _view(*view),
          _notEnoughCoins(notEnoughCoins),
          _startupItem(std::move(startupItem)) {}
    void onRegister() override {
        BaseSlotsOverlayMediator::onRegister();
        _view.sigFacebookClick.add(this, [this] { connect(NotesFacebook::FACEBOOK_CONNECT_FROM_GUEST); });
        _view.sigEmailClick.add(this, [this] { connect(NotesHollin::HOLLIN_CONNECT_FROM_GUEST); });
    }

private:
    void connect(const Note<>& login) {
        send(login);
        dismissOverlay(true);
    }
    void onSigClose() override {
        BaseSlotsOverlayMediator::onSigClose();
        if (_notEnoughCoins) send(NotesPayment::OPEN_PAYMENT_OFFERS, PaymentsOpener::NOT_ENOUGH_COINS);
    }
    MergeAccountPromptOverlay& _view;
    const bool _notEnoughCoins;
    const Ref<Object> _startupItem;  // the next start-up item waits for the player's answer
};

class ShowMergeAccountPromptOverlayCommand : public AbstractOverlayCommand {
    OverlayVO createOverlayVO(const Notification& request) override {
        const auto reason = request.read<std::optional<MergeAccountOverlayReason>>();
        const bool notEnoughCoins = reason == MergeAccountOverlayReason::NOT_ENOUGH_COINS;
        core().proxy<MobileCachedDataProxy>().store(CachedSetting::MERGE_PROMPT, "false");
        return make<MergeAccountPromptOverlayMediator>(make<MergeAccountPromptOverlay>(assets()),
                                                       notEnoughCoins,
                                                       core().proxy<StartUpProcedureProxy>().hold());
    }
};

// ---- When the prompt is shown

bool isGuest(const Core& core) {
    return core.proxy<MobileSessionProxy>().isGuestUser();
}

double lastThresholdPassed(double coins) {
    constexpr double EARLY_PROMPTS[] = {500'000, 100'000}, REPEATING_THRESHOLD = 1'000'000;
    if (coins >= REPEATING_THRESHOLD) return std::floor(coins / REPEATING_THRESHOLD) * REPEATING_THRESHOLD;
    for (double threshold : EARLY_PROMPTS)
        if (coins >= threshold) return threshold;
    return 0;
}

class CheckMergePromptMacroCommand : public Macro {
    void init() override { steps<CheckBalanceForMergePromptCommand, CheckForPendingMergePromptCommand>(); }
};

}  // namespace

void CheckBalanceForMergePromptCommand::run() {
    if (!isGuest(core())) return;
    auto& data = core().proxy<MobileCachedDataProxy>();
    const double passed = lastThresholdPassed(core().proxy<BalanceProxy>().balance() / 100);
    const double last = std::atof(data.retrieve(CachedSetting::MERGE_LAST_BALANCE_THRESHOLD).c_str());
    if (last >= passed) return;
    data.store(CachedSetting::MERGE_LAST_BALANCE_THRESHOLD, std::to_string(std::int64_t(passed)));
    data.store(CachedSetting::MERGE_PROMPT, "true");
}

void CheckLevelForMergePromptCommand::run(LevelUpModel levels) {
    constexpr unsigned LEVELS_BETWEEN_PROMPT = 7;
    const unsigned level = levels.newLevel.currentLevel;
    if (level > 0 && level % LEVELS_BETWEEN_PROMPT == 0 && isGuest(core()))
        core().proxy<MobileCachedDataProxy>().store(CachedSetting::MERGE_PROMPT, "true");
}

void CheckForPendingMergePromptCommand::run() {
    if (isGuest(core()) &&
        core().proxy<MobileCachedDataProxy>().retrieve(CachedSetting::MERGE_PROMPT) == "true")
        send(NotesShowSlotsOverlay::SHOW_MERGE_ACCOUNT_PROMPT_OVERLAY, {});
}

void CheckAfterPaymentForMergePromptCommand::run(Ref<PaymentsClosedModel> visit) {
    if (visit->purchaseResponse && isGuest(core()))
        send(NotesShowSlotsOverlay::SHOW_MERGE_ACCOUNT_PROMPT_OVERLAY, {});
}

void bindMergePrompt(Core& core) {
    core.bind<CheckMergePromptMacroCommand>(NotesStartup::CHECK_FOR_MERGE_PROMPT);
    core.bind<ShowMergeAccountPromptOverlayCommand>(NotesShowSlotsOverlay::SHOW_MERGE_ACCOUNT_PROMPT_OVERLAY);
}

}  // namespace kelo
