#include "features/welcome/NewUserWelcome.hpp"

#include "common/notes/OverlayNotes.hpp"
#include "common/utils/Numbers.hpp"
#include "features/Register.hpp"
#include "model/machines/MetaDataProxy.hpp"
#include "model/player/Balance.hpp"
#include "model/player/PlayerProfileProxy.hpp"
#include "runtime/display/Assets.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/screen/AssetsManagerProxy.hpp"
#include "shell/screen/StartupItems.hpp"
#include "shell/skin/Skinnable.hpp"
#include "shell/widgets/RewardAnimations.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- The view

SKINNABLE(NewUserWelcomeOverlayView, BaseSlotsOverlayView,
          "com.kelo.mobile.slots.nox.view.welcome::NewUserWelcomeOverlayView", tfFontStyle, titleYPos,
          welcomeBannerYPos, amountBannerYPos, iconClipYPos, subBannerYPos, playButtonYPos, coinLeftStartXPos,
          coinRightStartXPos);

void NewUserWelcomeOverlayView::init() {
    BaseSlotsOverlayView::init();
    name = "welcome";
    setClip(Rect{0, 0, panel().width, panel().height});  // the coins drift out of the panel
    _front = add(make<Container>());
    _front->setPivot({pivotX(), pivotY()});
    _front->setPosition({pivotX(), pivotY()});
    _leftCoins = addCoins(TextureId::NEW_USER_WELCOME_COINS_LEFT, coinLeftStartXPos);
    _rightCoins =
        addCoins(TextureId::NEW_USER_WELCOME_COINS_RIGHT, coinRightStartXPos + panel().width - skinWidth());
    addSparkles();

    const double between = phoneOrTablet(52, 58);
    auto picture = [this](std::string_view id) { return make<Image>(_pictures.texture(id)); };
    _parts = {{place(picture(TextureId::NEW_USER_WELCOME_TITLE), titleYPos), Prop::scale, 0, 0.25_s},
              {place(picture(TextureId::NEW_USER_WELCOME_BANNER_WELCOME), welcomeBannerYPos), Prop::scale,
               1.2, 0.5_s},
              {place(picture(TextureId::NEW_USER_WELCOME_BANNER_AMOUNT), amountBannerYPos), Prop::scale, 1.4,
               0.5_s},
              {_amount = place(amount(), iconClipYPos), Prop::scale, 1.4, 0.55_s},
              {place(picture(TextureId::NEW_USER_WELCOME_BANNER1), subBannerYPos), Prop::y,
               double(iconClipYPos), 0.5_s},
              {place(picture(TextureId::NEW_USER_WELCOME_BANNER2), subBannerYPos + between), Prop::y,
               double(subBannerYPos), 0.5_s},
              {place(picture(TextureId::NEW_USER_WELCOME_BANNER3), subBannerYPos + 2 * between), Prop::y,
               subBannerYPos + between, 0.5_s},
              {_playNow = place(picture(TextureId::NEW_USER_WELCOME_PLAY_NOW), playButtonYPos), Prop::scale,
               1.4, 0.25_s}};
    // Each line comes out from beneath the one above it, and the first one from beneath the amount.
    for (int part : {5, 4, 2, 3}) _front->add(*_parts[std::size_t(part)].node);
}

Ref<Container> NewUserWelcomeOverlayView::createBackground() {
    auto background = make<Container>();
    auto scene = background->add(make<Image>(_pictures.texture(TextureId::NEW_USER_WELCOME_BACKGROUND)));
    scene->setScale(
        std::max(stageDimensions.width / scene->width(), stageDimensions.height / scene->height()));
    centre(*scene, {0, 0, stageDimensions.width, stageDimensions.height});
    background->setClip(Rect{0, 0, stageDimensions.width, stageDimensions.height});
    onTap(*background, this, [this] { sigClosed.dispatch(); });
    return background;
}

Ref<Node> NewUserWelcomeOverlayView::addCoins(std::string_view id, double x) {
    auto coins = _front->add(make<Image>(_pictures.texture(id)));
    coins->setPosition({x, panel().height - coins->height()});
    coins->setTouchable(false);
    return coins;
}

// Adds sparkles around the title and the amount.
void NewUserWelcomeOverlayView::addSparkles() {
    auto sparkles = _front->add(make<SparkleField>(_assets, Size{}));
    sparkles->setScale(phoneOrTablet(1.5, 1.65));
    sparkles->setX(panel().width / 2);
    sparkles->addFadeAnimation({{-199, 31}, {203, 63}, {-205, 149}, {199, 184}}, true);
}

Ref<Node> NewUserWelcomeOverlayView::place(Ref<Node> part, double y) {
    part->setPivot({std::floor(part->width() / 2), std::floor(part->height() / 2)});
    part->setPosition({std::floor(panel().width / 2), y});
    part->setTouchable(false);
    _front->add(*part);
    return part;
}

Ref<Container> NewUserWelcomeOverlayView::amount() const {
    constexpr double GAP = 14;
    auto group = make<Container>();
    auto coin = group->add(make<Image>(_pictures.texture(TextureId::NEW_USER_WELCOME_ICON_COIN)));
    auto text = group->add(make<Text>(Size{panel().width / 2, coin->height()}, tfFontStyle, _coins));
    text->setWidth(text->textBounds().width);
    text->setX(coin->width() + GAP);
    return group;
}

constexpr Ms SCENE{350};  // the background fades without being scaled

void NewUserWelcomeOverlayView::show() {
    constexpr Ms DRIFT = 15_s, START = 500_ms, FLASH = 10_ms;
    setTouchable(false);  // until the player has seen the amount
    tween(*_background, SCENE).from(Prop::alpha, 0);
    transitions().show(*_front);
    tween(*_leftCoins, DRIFT).to(Prop::x, -_leftCoins->width()).delay(START).ease(ease::linear);
    tween(*_rightCoins, DRIFT).to(Prop::x, panel().width).delay(START).ease(ease::linear);
    Ms at = START;
    for (const auto& [node, prop, from, duration] : _parts) {
        tween(*node, FLASH).from(Prop::alpha, 0).delay(at);
        tween(*node, duration).from(prop, from).delay(at + FLASH).ease(ease::sineIn);
        at += FLASH + duration;
        if (node == _amount) loop().after(this, at, [this] { setTouchable(true); });
    }
    loop().after(this, at, [this] {
        _playNow->name = "play now";
        tween(*_playNow, 0.25_s).to(Prop::scale, 1.1).ease(ease::sineIn).repeat(-1).yoyo();
    });
}

Tween* NewUserWelcomeOverlayView::hide() {
    fade(*_background, 0, SCENE);
    return &transitions().hide(*_front);
}

// ---- Its mediator and what asks for it

namespace {

class NewUserWelcomeOverlayMediator final : public BaseSlotsOverlayMediator {
public:
    NewUserWelcomeOverlayMediator(Ref<NewUserWelcomeOverlayView> view, Ref<WithheldCoins> coins,
                                  Ref<Object> turn)
        : BaseSlotsOverlayMediator("NewUserWelcomeOverlayMediator", std::move(view)),
          _coins(std::move(coins)),
          _turn(std::move(turn)) {}
    void onRemove() override {
        BaseSlotsOverlayMediator::onRemove();
        _coins = nullptr;
        _turn = nullptr;
    }

private:
    // All of the player's coins; they appear in the balance when the pop-up closes.
    Ref<WithheldCoins> _coins;
    Ref<Object> _turn;  // the next start-up item waits until the pop-up has closed
};

class ShowNewUserWelcomeOverlayCommand : public AbstractOverlayCommand {
    OverlayVO createOverlayVO(const Notification&) override {
        const Assets& pictures = *core().proxy<MobileAssetsManagerProxy>().find(AssetSet::newUser);
        if (!pictures.isWhole()) return {};  // the player would only see a background
        const double coins = core().proxy<PlayerProfileProxy>().playerProfile()->Coins;
        return make<NewUserWelcomeOverlayMediator>(
            make<NewUserWelcomeOverlayView>(assets(), pictures, formatCoins(coins)),
            core().proxy<BalanceProxy>().withholdAward(coins), core().proxy<StartUpProcedureProxy>().hold());
    }
};

}  // namespace

bool isWelcomed(const rt::Core& core) {
    return core.proxy<MobileSessionProxy>().isNewUser() &&
           core.proxy<MetaDataProxy>().hasFlag(FlagTypes::WELCOME_BONUS_ENABLED);
}

void CheckIfNotNewUserOnStartupCommand::run() {
    if (!isWelcomed(core()))
        core().proxy<StartUpProcedureProxy>().removeFromQueue(StartupItem::NEW_USER_WELCOME_SCREEN);
}

void LoadNewUserAssetsCommand::begin() {
    if (!isWelcomed(core())) return complete();
    core().proxy<MobileAssetsManagerProxy>().whenLoaded(AssetSet::newUser, this,
                                                        &LoadNewUserAssetsCommand::complete);
}

void registerWelcome(Core& core) {
    core.bind<ShowNewUserWelcomeOverlayCommand>(NotesShowSlotsOverlay::SHOW_NEW_USER_WELCOME_OVERLAY);
}

}  // namespace kelo
