#include "features/profile/BalanceView.hpp"

#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SoundTypes.hpp"
#include "common/utils/Numbers.hpp"
#include "runtime/display/Tween.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

SKINNABLE(BalanceView, Skinned, "com.kelo.mobile.slots.nox.view.profile::BalanceView", balanceStyle,
          bgToCoinGap, tfOffset, coinScale, buyButtonStyle, plusButtonStyle, bgToButtonGap);

void BalanceView::init() {
    constexpr double LINE = 1.2;  // line height, relative to the font size
    applyComponentSkin(*this);
    auto picture = getImage(TextureId::SB_BUY_COINS_ICON_COIN_LARGE);
    picture->setScale(coinScale);
    Size coin{picture->width(), picture->height()};

    TiledSkin skin{.ids = {TextureId::SB_BUY_COINS_BG_LEFT, TextureId::SB_BUY_COINS_BG_MIDDLE,
                           TextureId::SB_BUY_COINS_BG_RIGHT}};
    _panel = add(getPanel(skin, {double(_width), 0}));
    _panel->setX(coin.width + bgToCoinGap);
    double height = std::max(coin.height, _panel->height());
    if (_hasBuyButton) {
        _buyButton = add(make<BuyButton>(_assets, buyButtonStyle, plusButtonStyle));
        height = std::max(height, _buyButton->height());
        centreY(*_buyButton, {0, 0, 0, height});
    }
    centreY(*_panel, {0, 0, 0, height});

    FontStyle style = balanceStyle;
    style.align = Align::left;
    const double middle = _panel->height() / 2;  // the text stays centred here when it is scaled
    _text = add(make<Text>(Size{0, LINE * style.size}, style, "0"));
    _text->setAutoScale(true);
    _text->setPivot({0, middle - tfOffset.y});
    _text->setPosition({_panel->x() + tfOffset.x, _panel->y() + middle});

    _coin = add(picture);
    _coin->setPivot({coin.width / coinScale / 2, coin.height / coinScale / 2});
    _coin->setX(coin.width / 2);
    centreY(*_coin, {0, 0, 0, height});
    layOut(_width, 1);
}

void BalanceView::layOut(double width, double textScale) {
    constexpr double MARGIN = 11;  // right of the text
    double right = width;
    if (_buyButton) {
        right -= buyButtonStyle.totalWidth;
        _buyButton->setX(right);
        right -= bgToButtonGap;
    }
    _panel->setWidth(right - _panel->x());
    _text->setScale(textScale);
    _text->setWidth(_panel->width() - tfOffset.x - MARGIN);
}

void BalanceView::update(double balance, bool animate) {
    bool grows = balance > _shown;
    tween(*this, grows && animate ? 0.3_s : 1_ms).value("balance", _shown, balance, this, &BalanceView::show);
    if (grows) beat();
}

void BalanceView::show(double balance) {
    _shown = balance;
    _text->setText(formatCoins(balance));
}

void BalanceView::beat() {
    tween(*_coin, 0.2_s)
        .from(Prop::scale, coinScale)
        .to(Prop::scale, 1.25 * coinScale)
        .ease(ease::linear)
        .repeat(1, 0.2_s)
        .yoyo();
}

Point BalanceView::globalAnimationPosition() const {
    const Rect coin = _coin->bounds();
    return toStage({coin.x, coin.y});
}

// ---- Its mediator

BalanceViewMediator::BalanceViewMediator(std::string name, Ref<BalanceView> view)
    : Mediator(std::move(name)), _view(std::move(view)) {
    on(NotesBalance::BALANCE_UPDATED, &BalanceViewMediator::update);
    on(NotesBalance::BALANCE_FETCHED, &BalanceViewMediator::update);
}

void BalanceViewMediator::onRegister() {
    if (!_view->buyCoinsButton()) return;
    _view->buyCoinsButton()->sigClick.add(this, [this] {
        send(notifications::NotesSound::PLAY_SFX_SOUND, SoundTypes::SELECT);
        send(NotesPayment::OPEN_PAYMENT_OFFERS, {});
    });
}

void BalanceViewMediator::update(double balance) {
    if (balance >= 0) _view->update(balance);
}

}  // namespace kelo
