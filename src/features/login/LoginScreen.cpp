#include "features/login/LoginScreen.hpp"

#include <filesystem>

#include "common/errors/ErrorMessages.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "common/notes/SoundTypes.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "model/app/CachedData.hpp"
#include "model/locale/Locale.hpp"
#include "runtime/display/Text.hpp"
#include "runtime/display/Tween.hpp"
#include "runtime/file/Folders.hpp"
#include "services/console/ConsoleProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "services/platform/PlatformRecords.hpp"
#include "shell/screen/CommonControls.hpp"
#include "shell/skin/Skinnable.hpp"
#include "shell/widgets/Portrait.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

static constexpr Ms FADE = 250_ms;

static TiledSkin panelSkin() {
    return {.ids = {TextureId::LOGIN_BUTTONS_BG_LEFT_001, TextureId::LOGIN_BUTTONS_BG_MIDDLE_001, "",
                    TextureId::LOGIN_BUTTONS_BG_LEFT_002, TextureId::LOGIN_BUTTONS_BG_MIDDLE_002, "",
                    TextureId::LOGIN_BUTTONS_BG_LEFT_003, TextureId::LOGIN_BUTTONS_BG_MIDDLE_003},
            .flipLeftToRight = true};
}

// ---- The choice

SKINNABLE(LoginScreen, Skinned, "com.kelo.mobile.slots.nox.view.login::LoginScreen", buttonWidth,
          buttonsBackgroundHeight, hasButtonsBackground, loginButtonId, guestButtonStyle, progressTextStyle,
          orStyle, lastTimePromptStyle, loggedInAsFont, welcomeBackFont, animationY);

void LoginScreen::initScreen(DeviceLayout) {
    constexpr double PANEL_MARGIN = 40, PROMPT_HEIGHT = 30, GAP = 6;
    applyComponentSkin(*this);
    auto logo = noxPositionedLogo(*_assets.assetPack, getStageBounds().height);
    add(*logo);
    centreX(*logo, getStageBounds());

    _choices = add(make<Container>());
    double top = applicationHeight / 2 - phoneOrTablet(118, 68);
    auto panel = getPanel(panelSkin(), {buttonWidth + 2 * PANEL_MARGIN, double(buttonsBackgroundHeight)});
    if (hasButtonsBackground) _choices->add(*panel);
    panel->setY(top);
    centreX(*panel, getStageBounds());

    auto prompt = _choices->add(make<Text>(Size{double(applicationWidth), PROMPT_HEIGHT}, progressTextStyle,
                                           gettext("ui.login.saveProgress")));
    const CommonButtons common;
    const ButtonStyle& style = common.getButtonStyleById(loginButtonId);
    _facebookButton = addLoginButton(LoginPlatformType::FACEBOOK, style, buttonWidth,
                                     gettext("mergeOverlayBtnFB"), TextureId::LOGIN_ICON_FB);
    _hollinButton = addLoginButton(LoginPlatformType::HOLLIN, style, buttonWidth,
                                   gettext("mergeOverlayBtnHN"), TextureId::LOGIN_ICON_HN);
    const double buttonHeight = _facebookButton->height();
    const double gap = std::floor((buttonsBackgroundHeight - PROMPT_HEIGHT - 2 * buttonHeight) / 4);
    prompt->setY(top + gap);
    _facebookButton->setY(prompt->y() + PROMPT_HEIGHT + gap);
    _hollinButton->setY(_facebookButton->y() + buttonHeight + gap);

    auto circle = _choices->add(getImage(TextureId::LOGIN_OR_CIRCLE_BG));
    circle->setY(top + buttonsBackgroundHeight + GAP);
    centreX(*circle, getStageBounds());
    auto word = _choices->add(make<Text>(Size{circle->width(), circle->height()}, orStyle, "OR"));
    word->setPosition(circle->position());

    auto guest = addLoginButton(LoginPlatformType::GUEST, guestButtonStyle, guestButtonStyle.totalWidth,
                                gettext("mergeOverlayButton"), nullptr);
    guest->name = "guest";
    guest->setY(circle->y() + circle->height() + GAP);
    if (splashLogo) comeFromSplash(*logo, {panel->y(), circle->y(), guest->y()});
}

// The logo glides from its place on the splash to its place here. Then the buttons rise, row by row.
void LoginScreen::comeFromSplash(Node& logo, const std::vector<double>& rows) {
    constexpr Ms GLIDE = 450_ms, BEGIN = 180_ms, RISE = 250_ms, BETWEEN = 80_ms;
    constexpr double HEIGHT = 40;
    const Point corner = fromStage({splashLogo->x, splashLogo->y});
    const Rect own = logo.localBounds();
    const double scale = (fromStage({splashLogo->right(), 0}).x - corner.x) / own.width;
    tween(logo, GLIDE)
        .from(Prop::scale, scale)
        .from(Prop::x, corner.x - scale * own.x)
        .from(Prop::y, corner.y - scale * own.y);
    for (const Ref<Node>& part : _choices->children()) {
        auto row = std::upper_bound(rows.begin() + 1, rows.end(), part->y()) - rows.begin() - 1;
        tween(*part, RISE)
            .from(Prop::y, part->y() + HEIGHT)
            .from(Prop::alpha, 0)
            .delay(BEGIN + row * BETWEEN);
    }
}

Ref<CompatibleButton> LoginScreen::addLoginButton(LoginPlatformType platform, const ButtonStyle& style,
                                                  int width, std::string_view label, const char* icon) {
    constexpr double ICON_GAP = 24;
    auto button = _choices->add(getScalableButton({style.skins, style.font, width}, label));
    if (icon) button->setIcon(getImage(icon), Align::left, ICON_GAP);
    button->sigClick.add(this, [this, platform] { sigLoginSelected.dispatch(platform); });
    centreX(*button, getStageBounds());
    return button;
}

void LoginScreen::setLastLoginPlatform(LoginPlatformType platform) {
    constexpr double TIP = 24;  // width of the arrow's tip
    if (platform == LoginPlatformType::GUEST) return;
    auto& button = platform == LoginPlatformType::FACEBOOK ? _facebookButton : _hollinButton;
    auto badge = _choices->add(make<Container>());
    auto picture = badge->add(getImage(TextureId::LOGIN_BLUE_NOTIFICATION));
    badge->add(make<Text>(Size{picture->width() - TIP, picture->height()}, lastTimePromptStyle,
                          "This is what you\ndid last time"));
    badge->setX(button->x() - badge->width());
    centreY(*badge, button->bounds());
}

// ---- While the player is being signed in

void LoginScreen::showLoader() {
    _choices->setVisible(false);
    if (!_loader) {
        _loader = add(make<ReelStylePreloader>(*_assets.assetPack));
        _loader->play();
    }
    centreX(*_loader, getStageBounds());
    _loader->setY(animationY);
}

void LoginScreen::isLoggedIn(LoginPlatformType platform, std::string_view name, const std::string& picture) {
    constexpr double WIDTH = 520, LINE = 48, MARGIN = 20, PICTURE = 100, GAP = 8;
    static constexpr const char* HOW[] = {"as Guest", "with Facebook:", "with email:"};
    showLoader();
    if (_welcome) _welcome->close();
    _welcome = add(make<Container>());
    double height = 2 * MARGIN + (name.empty() ? LINE : 2 * LINE) + (picture.empty() ? 0 : GAP + PICTURE);
    _welcome->add(getPanel(panelSkin(), {WIDTH, height}));

    auto header = _welcome->add(make<Container>());
    double iconWidth = 0;
    if (platform != LoginPlatformType::GUEST) {
        auto icon = header->add(getImage(platform == LoginPlatformType::FACEBOOK ? TextureId::LOGIN_ICON_FB
                                                                                 : TextureId::LOGIN_ICON_HN));
        iconWidth = icon->width() + MARGIN;
    }
    auto text = header->add(
        make<Text>(Size{WIDTH, LINE}, loggedInAsFont, "Logged in " + std::string(HOW[int(platform)])));
    text->setX(iconWidth);
    header->setPosition({(WIDTH - iconWidth - text->textBounds().width) / 2, MARGIN});

    if (!name.empty()) {
        auto welcome = _welcome->add(make<Text>(Size{WIDTH - 2 * MARGIN, LINE}, welcomeBackFont, name));
        welcome->setAutoScale(true);
        welcome->setPosition({MARGIN, MARGIN + LINE});
    }
    if (!picture.empty()) {
        auto portrait = _welcome->add(make<Portrait>(_assets, PICTURE, 0xFFC500));
        portrait->setY(height - MARGIN - PICTURE);
        centreX(*portrait, {0, 0, WIDTH, 0});
        portrait->show(picture);
    }
    const Rect& stage = getStageBounds();
    _welcome->setX(std::trunc(stage.x + (stage.width - WIDTH) / 2));  // its bounds are wider than the panel
    _welcome->setY(_loader->y() + _loader->height() + MARGIN);
    _welcome->setAlpha(0);
    fade(*_welcome, 1, FADE);
}

// ---- Its mediator

LoginScreenMediator::LoginScreenMediator(CompatibleAssetsManager& assets)
    : AbstractGameScreenMediator(NAME, make<LoginScreen>(assets)),
      _view(dynamic_cast<LoginScreen&>(*screen)) {
    on(NotesViewState::SET_LOGIN_SCREEN_LOADING, &LoginScreenMediator::showLoading);
    on(NotesApplication::BOOTSTRAP_APPLICATION, &LoginScreenMediator::sessionIsOpen);
    on(NotesFacebook::FACEBOOK_LOGIN_COMPLETE, &LoginScreenMediator::facebookUserIsLoggedIn);
    on(NotesHollin::HOLLIN_LOGIN_COMPLETE, &LoginScreenMediator::accountIsLoggedIn);
}

void LoginScreenMediator::onRegister() {
    AbstractGameScreenMediator::onRegister();
    _view.sigLoginSelected.once(this, &LoginScreenMediator::select);
    std::string last =
        core().proxy<MobileCachedDataProxy>().retrieve(CachedSetting::LAST_SUCCESSFUL_LOGIN_PLATFORM_TYPE);
    for (auto platform : {LoginPlatformType::FACEBOOK, LoginPlatformType::HOLLIN})
        if (last == std::to_string(int(platform))) _view.setLastLoginPlatform(platform);
}

void LoginScreenMediator::select(LoginPlatformType platform) {
    send(notifications::NotesSound::PLAY_SFX_SOUND, SoundTypes::SELECT);
    if (auto refusal = obstacle()) return send(NotesShowSlotsOverlay::SHOW_NON_FATAL_ERROR_OVERLAY, refusal);
    switch (platform) {
        case LoginPlatformType::FACEBOOK: return send(NotesFacebook::FACEBOOK_LOGIN);
        case LoginPlatformType::HOLLIN: return send(NotesHollin::HOLLIN_AUTHENTICATE, {});
        case LoginPlatformType::GUEST: return send(NotesGuest::GUEST_LOGIN);
    }
}

// When the player closes the message, a new login screen is shown.
static Ref<NonFatalErrorVO> refusal(const char* title, const char* message) {
    auto refusal = make<NonFatalErrorVO>(message);
    refusal->titleLocaleKey = title;
    refusal->onCloseNotificationName = NotesViewState::GO_TO_LOGIN_SCREEN.name;
    return refusal;
}

Ref<NonFatalErrorVO> LoginScreenMediator::obstacle() const {
    constexpr std::uintmax_t MINIMUM_STORAGE = 30 * 1024 * 1024;
    std::error_code failure;
    auto space = std::filesystem::space(folders().storage.text(), failure);
    if (!failure && space.available < MINIMUM_STORAGE)
        return refusal("_hlnLogin_nonfatal_noMinimumStorageSpace_title",
                       "_hlnLogin_nonfatal_noMinimumStorageSpace_message");
    if (!core().proxy<ApplicationStatusProxy>().signalStrength.isOnline())
        return refusal("_fatalErrorTitle", "_fatalErrorServiceConnection");
    return nullptr;
}

void LoginScreenMediator::showLoading() {
    _view.showLoader();
    send(NotesGoogleAnalytics::TRACK_SCREEN_VIEW, "Login Bootstrap");
}

// A guest counts as signed in only now that the server has opened a session.
void LoginScreenMediator::sessionIsOpen() {
    if (core().proxy<MobileSessionProxy>().isGuestUser()) _view.isLoggedIn(LoginPlatformType::GUEST);
}

void LoginScreenMediator::facebookUserIsLoggedIn() {
    auto user = core().proxy<mvcplugins::PlatformProxy>().currentUser();
    _view.isLoggedIn(LoginPlatformType::FACEBOOK, "Welcome " + user->firstName, user->picSquare);
}

void LoginScreenMediator::accountIsLoggedIn(const String& email) {
    _view.isLoggedIn(LoginPlatformType::HOLLIN, email);
}

// ---- The command that leads to it

void GoToLoginScreenCommand::run() {
    core().proxy<ViewStateProxy>().setGameState(GameState::LOGIN);
    if (core().mediator(SlotsMediatorName::PAYMENTS_VIEW)) send(NotesPayment::CLOSE_PAYMENT_OFFERS);
    send(NotesGoogleAnalytics::TRACK_SCREEN_VIEW, "Login");
}

}  // namespace kelo
