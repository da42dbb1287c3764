#include "features/social/SocialPanel.hpp"

#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "features/lobby/screen/Toolbar.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/locale/Locale.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/display/Tween.hpp"
#include "services/native/ToolsExtProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/screen/AssetsManagerProxy.hpp"
#include "shell/screen/GameScreen.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- The view, in units that the skin scales

static constexpr double WIDTH = 250, SIDES = 20, GAP = 6;

SKINNABLE(GetSocialPanel, Skinned, "com.kelo.mobile.slots.nox.view.social::GetSocialPanel", headerStyle,
          infoStyle, defaultButtonStyle, coinButtonStyle, panelScale, edgeMargin);

std::vector<GetSocialPanel::Row> GetSocialPanel::rows() const {
    using Id = TextureId;
    const Entry byMail{Id::SB_SETTINGS_ICON_MAIL, "", NotesSettings::SEND_APP_BY_EMAIL};
    if (_login == LoginPlatformType::HOLLIN) return {{{byMail.icon, "EMAIL", byMail.action}}};
    const bool hasFriends = _login == LoginPlatformType::FACEBOOK;
    const Notification invite =
        hasFriends ? Notification(NotesLeaderboard::INVITE_FRIEND_BUTTON_CLICKED, {})
                   : Notification(NotesShowSlotsOverlay::SHOW_MERGE_ACCOUNT_PROMPT_OVERLAY, {});
    Row invitations{{Id::LOGIN_ICON_FB, "", invite}};
    if (_canMail) invitations.insert(invitations.begin(), byMail);
    if (hasFriends)
        return {invitations,
                {{"statusBar/icons/iconAskCoins", gettext("ui.askForCoins"), NotesSocial::ASK_FOR_COINS}},
                {{"statusBar/icons/iconSendCoins", gettext("giftSendFreeCoinsButtonLabel"),
                  NotesSocial::SHARE_COINS_VIA_FRIEND_SELECTOR}}};
    return {invitations, {}, {{Id::LOGIN_ICON_FB, "FACEBOOK", NotesFacebook::FACEBOOK_CONNECT_FROM_GUEST}}};
}

void GetSocialPanel::init() {
    constexpr double HEADER = 46, INFO = 66, OVERLAP = 7;
    applyComponentSkin(*this);
    auto background =
        add(getPanel({.ids = {"lobby/tooltip/tooltipLeft001", "lobby/tooltip/tooltipMiddle001", "",
                              "lobby/tooltip/tooltipLeft002", "lobby/tooltip/tooltipMiddle002"},
                      .flipLeftToRight = true,
                      .flipTopToBottom = true},
                     {WIDTH, HEADER}));
    addText({0, GAP, WIDTH, HEADER}, headerStyle, gettext("ui.inviteFriends"));
    double bottom = GAP + HEADER;
    for (const Row& row : rows()) {
        if (row.empty()) {
            addText({SIDES, bottom, WIDTH - 2 * SIDES, INFO}, infoStyle,
                    "For additional features log in with Facebook!");
            bottom += INFO;
        } else
            bottom = addRow(row, bottom) + GAP;
    }
    background->setHeight(bottom + SIDES - GAP);
    _arrow = add(getImage("lobby/tooltip/tooltipArrow"));
    _arrow->setY(background->height() - OVERLAP);
    setScale(panelScale);
}

double GetSocialPanel::addRow(const Row& row, double y) {
    constexpr double INSET = 10, BESIDE_TEXT = 0.85;
    double bottom = y;
    for (std::size_t i = 0; i < row.size(); ++i) {
        ButtonStyle style = row[i].label.empty() || _login == LoginPlatformType::HOLLIN ? defaultButtonStyle
                                                                                        : coinButtonStyle;
        const double width = (WIDTH - 2 * SIDES - double(row.size() - 1) * GAP) / double(row.size());
        style.totalWidth = int(width);
        auto button = add(getScalableButton(style, row[i].label));
        auto icon = getImage(row[i].icon);
        if (!row[i].label.empty()) icon->setScale(BESIDE_TEXT);
        button->setIcon(icon, row[i].label.empty() ? Align::center : Align::left, INSET);
        button->setPosition({SIDES + double(i) * (width + GAP), y});
        button->sigClick.add(this, [this, action = row[i].action] { sigChosen.dispatch(action); });
        bottom = button->bounds().bottom();
    }
    return bottom;
}

void GetSocialPanel::pointAt(const Rect& target, const Rect& stage) {
    constexpr Ms GROW = 200_ms;
    const double tip = target.x + target.width / 2, width = WIDTH * panelScale;
    const double left = std::clamp(tip - width / 2, stage.x + edgeMargin,
                                   std::max(stage.right() - width - edgeMargin, stage.x));
    const Point own{(tip - left) / panelScale, _arrow->bounds().bottom()};
    _arrow->setX(own.x - _arrow->width() / 2);
    setPivot(own);
    setPosition({tip, target.y});
    tween(*this, GROW).from(Prop::scale, 0);
}

// ---- Its mediator

namespace {

class GetSocialPanelMediator final : public Mediator {
public:
    static constexpr const char* NAME = SlotsMediatorName::SOCIAL_PANEL;
    GetSocialPanelMediator(Ref<GetSocialPanel> view, Ref<Node> button)
        : Mediator(NAME), _view(std::move(view)), _button(std::move(button)) {
        on(NotesSocial::CLOSE_GET_SOCIAL_PANEL, &GetSocialPanelMediator::leave);
    }
    void onRegister() override {
        _view->sigChosen.add(this, [this](const Notification& action) {
            leave();
            core().send(action);
        });
        _view->sigRemoved.add(this, &GetSocialPanelMediator::leave);  // the lobby has been closed
        stage().root().sigTouch.add(this, &GetSocialPanelMediator::onTouch);
    }
    void onRemove() override {
        _view->close();
        send(NotesSocial::GET_SOCIAL_PANEL_CLOSED);
    }
    void leave() { core().removeMediator(NAME); }

private:
    void onTouch(TouchEvent& event) {
        constexpr auto ended = Touch::Phase::ended;
        const Touch* tap = event.on(stage().root(), ended);
        if (tap && tap->isTapOn(stage().root()) && !event.on(*_view, ended) && !event.on(*_button, ended))
            leave();
    }

    const Ref<GetSocialPanel> _view;
    const Ref<Node> _button;  // a tap on it calls leave()
};

bool canMail(const Core& core) {
    return !isKindleFire(*core.proxy<ToolsExtProxy>().tools);
}

// Without e-mail the panel is only useful to players who have signed in with Facebook.
bool isOffered(const Core& core) {
    return canMail(core) || core.proxy<MobileSessionProxy>().isFacebookUser();
}

void togglePanel(Core& core, CompatibleButton& button) {
    if (auto* open = dynamic_cast<GetSocialPanelMediator*>(core.mediator(GetSocialPanelMediator::NAME)))
        return open->leave();
    auto& toolbar = *button.parent()->parent();
    auto panel = toolbar.add(make<GetSocialPanel>(*core.proxy<MobileAssetsManagerProxy>().assetManager,
                                                  loginOf(core.proxy<MobileSessionProxy>().platform()),
                                                  canMail(core)));
    panel->pointAt(button.boundsIn(toolbar), {0, 0, toolbar.width(), 0});
    core.add(make<GetSocialPanelMediator>(panel, Ref<Node>(&button)));
}

}  // namespace

void bindSocialPanel(Core& core) {
    addToolbarButton(core, {.place = ToolbarPlace::GET_SOCIAL,
                            .icon = TextureId::SB_ICON_GIFTING,
                            .tapped = togglePanel,
                            .isOffered = isOffered});
}

}  // namespace kelo
