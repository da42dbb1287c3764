#include "features/vip/VipPictures.hpp"

#include "common/utils/Text.hpp"
#include "features/vip/VipUtils.hpp"
#include "model/awards/BonusAllocation.hpp"
#include "model/locale/Locale.hpp"
#include "model/player/VipProxy.hpp"
#include "runtime/display/Tween.hpp"
#include "shell/screen/ViewUtils.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

TiledSkin plusPanel() {
    using Id = TextureId;
    return {.ids = {Id::PLUS_GROWL_BG_LEFT_01, Id::PLUS_GROWL_BG_MIDDLE_01, Id::PLUS_GROWL_BG_RIGHT_01,
                    Id::PLUS_GROWL_BG_LEFT_02, Id::PLUS_GROWL_BG_MIDDLE_02, Id::PLUS_GROWL_BG_RIGHT_02,
                    Id::PLUS_GROWL_BG_LEFT_03, Id::PLUS_GROWL_BG_MIDDLE_03, Id::PLUS_GROWL_BG_RIGHT_03}};
}

void PlusMark::init() {
    auto addMark = [this](const std::string& id) {
        auto mark = add(getImage(id));
        mark->setPosition({-std::floor(mark->width() / 2), -std::floor(mark->height() / 2)});
        return mark;
    };
    addMark(_id);
    if (_isLastDay) tween(*addMark(_id + "_red"), 1_s).from(Prop::alpha, 0).repeat(-1).yoyo();
}

void PlusMark::bounce() {
    tween(*this, 900_ms).from(Prop::scale, 1.2).to(Prop::scale, 1).ease(ease::elasticOut(1, 270_ms));
}

void VipTierIcon::init() {
    constexpr const char* SIZES[] = {"tiny", "small", "medium", "wide", "large"};
    const std::string textures =
        StringTools::replace(TextureId::VIP_TIER_ICON, "[SIZE]", SIZES[std::size_t(_size)]);
    _card = add(getImage(VipUtils::tierPicture(_assets, textures, _tierName, "missing")));
    if (!_hasPlus) return;
    const char* const marks[] = {TextureId::PLUS_ICON_SMALL, TextureId::PLUS_ICON_SMALL,
                                 TextureId::PLUS_ICON_MEDIUM, TextureId::PLUS_ICON_LARGE,
                                 TextureId::PLUS_ICON_LARGE};
    auto mark = add(make<PlusMark>(_assets, marks[std::size_t(_size)], _isLastDay));
    const bool isLeft = _size <= SMALL;  // small icons have a text to their right
    mark->setPosition({isLeft ? 0 : _card->width(), _card->height()});
}

void VipLogo::init() {
    constexpr double OVERLAP = 4;
    auto logo = add(getImage(TextureId::VIP_LOGO_VIP));
    auto sign = add(getImage(VipUtils::tierPicture(_assets, TextureId::VIP_LOGO_SIGN, _tierName)));
    centreX(*sign, logo->bounds());
    sign->setY(logo->height() - OVERLAP);
}

// ---- PlusModeCounterComponent

void PlusModeCounterComponent::init() {
    constexpr int DAYS = 7;
    constexpr std::pair<const char*, const char*> LOOKS[] = {
        {TextureId::PLUS_GROWL_COUNTER_BG, TextureId::PLUS_GROWL_COUNTER_HIGHLIGHT},
        {TextureId::PLUS_COUNTER_LARGE_BG, TextureId::PLUS_COUNTER_LARGE_HIGHLIGHT},
        {TextureId::PLUS_COUNTER_TINY_BG, TextureId::PLUS_COUNTER_TINY_HIGHLIGHT},
    };
    auto [background, lit] = LOOKS[std::size_t(_look)];
    auto panel = add(getImage(background));
    // Parts of the panel's height: the space before the first day, and the gap between two days.
    constexpr double START = 0.17, GAP = 0.1;
    const double start = std::round(START * panel->height()), gap = std::round(GAP * panel->height()),
                 step = (panel->width() - 2 * start + gap) / DAYS;
    for (int day = 0; day < DAYS; ++day) {
        auto mark = _marks.emplace_back(add(getImage(lit)));
        centre(*mark, {start + day * step, 0, step - gap, panel->height()});
        mark->setVisible(false);
    }
}

// `days` counts whole days. While there are any, the day that has already begun is lit as well.
void PlusModeCounterComponent::setDaysRemaining(int days) {
    const int lit = days > 0 ? days + 1 : 0;
    for (std::size_t i = 0; i < _marks.size(); ++i) _marks[i]->setVisible(int(i) < lit);
}

void PlusModeCounterComponent::lightUp() {
    constexpr Ms APART = 60_ms, FADE = 150_ms;
    for (std::size_t i = 0; i < _marks.size(); ++i)
        if (_marks[i]->visible()) {
            _marks[i]->setAlpha(0);
            tween(*_marks[i], FADE).to(Prop::alpha, 1).delay(i * APART);
        }
}

// ---- VipTab

SKINNABLE(VipTab, Skinned, "com.kelo.mobile.slots.nox.view.vip::VipTab", tierOffsetY, plusIconOffset);

void VipTab::init() {
    applyComponentSkin(*this);
    show({});
}

void VipTab::show(const Standing& standing) {
    if (_standing == standing) return;
    _standing = standing;
    removeAll();
    _mark = nullptr;
    const bool hasPlus = standing.hasPlus && !standing.tierName.empty();
    _background = add(getImage(hasPlus ? TextureId::VIP_TAB_BG_PLUS : TextureId::VIP_TAB_BG));
    _background->name = "vip";
    onTap(*_background, this, [this] { sigTapTab.dispatch(); });
    auto tier =
        add(getImage(VipUtils::tierPicture(_assets, TextureId::VIP_TAB, standing.tierName, "missing")));
    tier->setTouchable(false);
    centreX(*tier, _background->bounds());
    tier->setY(tierOffsetY);
    if (!hasPlus) return;
    _mark = add(make<PlusMark>(_assets, TextureId::PLUS_ICON_LARGE, standing.isLastDay));
    _mark->name = "plus";
    _mark->setPosition({_background->width() / 2 + plusIconOffset.x, plusIconOffset.y});
    onTap(*_mark, this, [this] {
        bounceIcon();
        sigTapPlus.dispatch();
    });
}

void VipTab::bounceIcon() {
    if (_mark) _mark->bounce();
}

// ---- BuyButton

void BuyButton::init() {
    constexpr Ms TURN = 2_s;
    _normal = add(getScalableButton(_normalStyle, gettext("ui.buyCoins")));
    _plus = add(getScalableButton(_plusStyle, gettext("ui.buyCoins")));
    _plus->setVisible(false);
    _normal->name = _plus->name = "buy";
    for (const auto& button : {_normal, _plus}) button->sigClick.add(this, [this] { sigClick.dispatch(); });
    loop().every(this, TURN, &BuyButton::showNext);
}

void BuyButton::updateFlags(const Flags& flags) {
    _modes = {flags.isPlusActive ? Mode::PLUS_MODE : Mode::BUY_COINS_MODE};
    if (!flags.isPlusActive && flags.hasBonus) _modes.push_back(Mode::FREE_COINS_MODE);
    if (!flags.isPlusActive && flags.isPlusOffered) _modes.push_back(Mode::PLUS_MODE);
    _turn = 0;
    show(_modes[0]);
}

void BuyButton::showNext() {
    _turn = (_turn + 1) % _modes.size();
    show(_modes[_turn]);
}

void BuyButton::show(Mode mode) {
    constexpr Ms FADE = 400_ms;
    if (std::exchange(_shown, mode) == mode) return;
    fadeOver(*this, localBounds(), FADE);
    const bool isPlus = mode == Mode::PLUS_MODE;
    if (!isPlus) _normal->setText(gettext(mode == Mode::FREE_COINS_MODE ? "ui.freeCoins" : "ui.buyCoins"));
    _normal->setVisible(!isPlus);
    _plus->setVisible(isPlus);
}

BuyButton::Flags buyButtonFlags(const Core& core) {
    const VipProxy& vip = core.proxy<VipProxy>();
    return {.isPlusOffered = vip.plusModeFeatureEnabled(),
            .isPlusActive = vip.plusModeEnabled(),
            .hasBonus = core.proxy<BonusAllocationProxy>().bonusCounterModel->bonusAvailable()};
}

}  // namespace kelo
