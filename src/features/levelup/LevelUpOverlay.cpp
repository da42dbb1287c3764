#include "features/levelup/LevelUpOverlay.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "common/notes/SoundTypes.hpp"
#include "common/utils/Numbers.hpp"
#include "common/utils/Text.hpp"
#include "features/posts/StreamPosts.hpp"
#include "features/vip/VipPictures.hpp"
#include "model/awards/Rewards.hpp"
#include "model/locale/Locale.hpp"
#include "model/player/LevelProgress.hpp"
#include "runtime/display/Tween.hpp"
#include "shell/skin/Skinnable.hpp"
#include "shell/widgets/RewardAnimations.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- The view

SKINNABLE(RewardComponent, Skinned, "com.kelo.mobile.slots.nox.view.levelup::RewardComponent",
          backgroundWidth, textY, textLeftOffsetX, textRightOffsetX, tierRightOffset, fontStyle);

void RewardComponent::init() {
    constexpr double LINE = 30;
    applyComponentSkin(*this);
    auto bar = add(
        getPanel({.ids = {TextureId::POPUP_GFX_LEVEL_UP_TIER_LEFT, TextureId::POPUP_GFX_LEVEL_UP_TIER_MIDDLE,
                          TextureId::POPUP_GFX_LEVEL_UP_TIER_RIGHT}},
                 {double(backgroundWidth), 0}));
    auto text = add(make<Text>(
        Size{double(backgroundWidth - textLeftOffsetX - textRightOffsetX), LINE}, fontStyle,
        gettext("vip.paymentComplete.obtainedTierPoints", {{"tier_points", formatNumber(_tierPoints)}})));
    text->setAutoScale(true);
    text->setPosition({double(textLeftOffsetX), double(textY)});
    auto card = add(make<VipTierIcon>(_assets, _tierName, VipTierIcon::SMALL));
    card->setPosition({bar->width() - card->width() + tierRightOffset.x,
                       bar->height() - card->height() + tierRightOffset.y});
}

SKINNABLE(LevelUpOverlay, SimpleMessageOverlay, "com.kelo.mobile.slots.nox.view.levelup::LevelUpOverlay",
          starImageOffset, bonusGfxOffsetY, tfLevelOffset, coinPosition, tfAmountOffsetY,
          _backgroundSuppressWidth, shareTextOffsetY, tfLevelFontStyle, tfSuppressFontStyle, bonusLabelStyle,
          bonusAmountStyle);

LevelUpOverlay::LevelUpOverlay(const CompatibleAssetsManager& assets, unsigned level, double bonus,
                               std::string share, Ref<RewardComponent> points)
    : SimpleMessageOverlay(assets, {.title = gettext("levelUpTitle"),
                                    .action = gettext("ui.collectBonusButton.collect.collect")}),
      _level(level),
      _bonus(bonus),
      _shareText(std::move(share)),
      _points(std::move(points)) {}

void LevelUpOverlay::init() {
    constexpr double GAP = 20;
    SimpleMessageOverlay::init();
    addStar();
    addFeast(_star->position());
    addBonus();
    addSuppressRow();
    if (!_shareText.empty()) addShareRow();
    if (!_points) return;
    add(_points);
    row({_points.get(), actionButton.get()}, buttonRow(actionButton->height()), GAP);
}

Ref<Container> LevelUpOverlay::createBackground() {
    return OverlayBackgroundFactory{DefaultOverlayBackgroundFactory.panel, {960, 568}, {880, 602}}.create(
        _assets);
}

double LevelUpOverlay::roomOfShareRow() const {
    return _shareText.empty() ? phoneOrTablet(60, 84) : 0;
}

void LevelUpOverlay::addStar() {
    _star = add(make<Container>());
    auto medal = _star->add(getImage(TextureId::POPUP_GFX_LEVEL_UP_STAR));
    const auto& [x, y, width, height] = tfLevelOffset;
    auto text =
        _star->add(make<Text>(Size{width * medal->width(), height * medal->height()}, tfLevelFontStyle,
                              gettext("levelUpLevelNumber", {{"level", int(_level)}})));
    text->setAutoScale(true);
    centreX(*text, medal->bounds());
    text->setY(y * medal->height());
    _star->setPivot({medal->width() / 2, medal->height() / 2});
    _star->setPosition(
        {panel().width / 2, starImageOffset * panel().height + medal->height() / 2 + roomOfShareRow() / 4});

    constexpr double LARGE = 1.4;
    auto sparkles = make<SparkleField>(_assets, Size{});
    addAt(*sparkles, indexOf(*_star));
    sparkles->setPosition(_star->position());
    sparkles->setScale(LARGE);
    sparkles->addFadeAnimation({{-136, -44}, {85, -71}, {140, -30}, {-162, 27}, {169, 39}}, true);
}

void LevelUpOverlay::addBonus() {
    constexpr double LABEL = 0.04, LABEL_END = 0.38, FOOT = 0.94, BOX = 0.6;  // parts of the plate
    _plate = add(make<Container>());
    auto left = _plate->add(getImage(TextureId::POPUP_GFX_YOUR_BONUS)),
         right = _plate->add(getImage(TextureId::POPUP_GFX_YOUR_BONUS));
    right->setScaleX(-1);
    right->setX(2 * left->width());
    _plate->add(getImage(TextureId::POPUP_GFX_YOUR_BONUS_COIN))->setPosition(coinPosition);
    const double width = 2 * left->width(), height = left->height();
    auto write = [&](std::string_view text, const FontStyle& style, double top, double bottom) {
        auto field = _plate->add(make<Text>(Size{BOX * width, (bottom - top) * height}, style, text));
        field->setAutoScale(true);
        field->setPosition({(1 - BOX) / 2 * width, top * height});
        return field;
    };
    write(StringTools::toUpperCase(gettext("levelUpYourBonus")), bonusLabelStyle, LABEL, LABEL_END);
    _amount = write(formatCoins(_bonus), bonusAmountStyle, tfAmountOffsetY, FOOT);
    _plate->setPosition({std::floor((panel().width - width) / 2),
                         std::floor(bonusGfxOffsetY * panel().height + roomOfShareRow() / 2)});
}

void LevelUpOverlay::addSuppressRow() {
    constexpr double HEIGHT = 50, GAP = 14;
    auto row = add(make<Container>());
    row->add(getPanel(darkBox(), {double(_backgroundSuppressWidth), HEIGHT}));
    _suppress = row->add(getCheckBox(TextureId::FS_BTN_DEADDED, TextureId::FS_BTN_ADDED));
    centreY(*_suppress, {0, 0, 0, HEIGHT});
    _suppress->setX(GAP);
    const double left = _suppress->bounds().right() + GAP;
    auto label = row->add(make<Text>(Size{_backgroundSuppressWidth - left - GAP, HEIGHT}, tfSuppressFontStyle,
                                     gettext("DON'T SHOW THIS AGAIN TODAY")));
    label->setAutoScale(true);
    label->setX(left);
    onTap(*label, this, [this] { _suppress->setOn(!_suppress->isOn()); });
    row->setPosition(
        {std::floor((panel().width - _backgroundSuppressWidth) / 2), _plate->bounds().bottom() - 4});
}

void LevelUpOverlay::addShareRow() {
    constexpr double GAP = 14;
    _share = add(getCheckBox(TextureId::POPUP_GFX_TICK_UNSELECTED, TextureId::POPUP_GFX_TICK_SELECTED, true));
    auto label = add(make<Text>(Size{0, _share->height()}, bodyStyle, _shareText));
    label->setAutoSize(AutoSize::horizontal);
    row({_share.get(), label.get()}, {0, double(shareTextOffsetY), panel().width, _share->height()}, GAP);
    onTap(*label, this, [this] { _share->setOn(!_share->isOn()); });
}

void LevelUpOverlay::show() {
    SimpleMessageOverlay::show();
    tween(*_star, 0.5_s).from(Prop::scale, 1.5).from(Prop::rotation, -0.5).delay(0.25_s).ease(ease::backOut);
    animateNumbericText(*_amount, 0, _bonus / 100, 600_ms);
}

// ---- Its mediator

void LevelUpOverlayMediator::onRegister() {
    BaseSlotsOverlayMediator::onRegister();
    send(notifications::NotesSound::PLAY_SFX_SOUND, SoundTypes::LEVEL_UP_CELEBRATION);
}

void LevelUpOverlayMediator::onRemove() {
    BaseSlotsOverlayMediator::onRemove();
    _bonus = nullptr;
}

void LevelUpOverlayMediator::onSigAction() {
    if (const auto bonus = std::exchange(_bonus, nullptr); bonus && bonus->isAwaited())
        send(NotesAnimation::DO_COINS_TO_BALANCE, {view->globalAnimationPosition(), bonus->coins, bonus});
    if (_view->willShare())
        shareWithFriends(core(), {NotesSocial::PUBLISH_LEVEL_UP, {.currentLevel = _view->level()}});
    dismissOverlay(true);
}

void LevelUpOverlayMediator::dismissOverlay(bool animate) {
    if (!isDismissing()) send(NotesGameState::UPDATE_LEVEL_UP_SUPRESSION, _view->suppressLevelUp());
    BaseSlotsOverlayMediator::dismissOverlay(animate);
}

}  // namespace kelo
