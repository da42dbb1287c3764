#include "features/gifts/GiftsOverlay.hpp"

#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "model/awards/Rewards.hpp"
#include "model/locale/Locale.hpp"
#include "model/player/Balance.hpp"
#include "runtime/display/ScrollView.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/display/Tween.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/screen/StartupItems.hpp"
#include "shell/skin/Skinnable.hpp"
#include "shell/widgets/Portrait.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- The view

SKINNABLE(CoinGiftAcceptOverlayView, BaseSlotsOverlayView,
          "com.kelo.mobile.slots.nox.view.gifts::CoinGiftAcceptOverlayView", messageStyle, numberStyle,
          thanksStyle, messageY, cellsY, thanksY, coinsY);

Ref<Container> CoinGiftAcceptOverlayView::createBackground() {
    OverlayBackgroundFactory factory = DefaultOverlayBackgroundFactory;
    factory.onPhone = {960, 578};
    factory.onTablet = {880, 580};
    return factory.create(_assets);
}

Ref<CompatibleButton> CoinGiftAcceptOverlayView::createActionButton() {
    auto button = BaseSlotsOverlayView::createActionButton();
    button->setText(gettext("acceptGiftAcceptButton"));
    return button;
}

void CoinGiftAcceptOverlayView::init() {
    BaseSlotsOverlayView::init();
    closeButton->setVisible(false);
    addHeading(gettext("ui.acceptCoinsTitle"));
    addMessage();
    addCells();
    addText({0, double(thanksY), panel().width, thanksStyle.size * 1.5}, thanksStyle,
            gettext("acceptGiftSendBack"));
    _coins = add(getImage(TextureId::POPUP_GFX_RECIEVED_COINS));
    _coins->setY(coinsY);
    centreX(*_coins, panel());
    add(*actionButton);  // in front of the coins
}

void CoinGiftAcceptOverlayView::addMessage() {
    const std::string number = std::to_string(gifters.size()),
                      message = gettext(
                          gifters.size() == 1 ? "ui.acceptCoinsMessageFromOne" : "ui.acceptCoinsMessage",
                          {{"numGifts", number}});
    const std::size_t at = std::min(message.find(number), message.size());
    auto text = add(make<Text>(Size{panel().width, numberStyle.size * 1.5}, messageStyle));
    text->setText({{message.substr(0, at), messageStyle},
                   {message.substr(at, number.size()), numberStyle},
                   {message.substr(std::min(at + number.size(), message.size())), messageStyle}});
    text->setY(messageY);
}

void CoinGiftAcceptOverlayView::addCells() {
    constexpr std::size_t IN_SIGHT = 7;
    constexpr double GAP = 7;
    auto cells = make<Container>();
    for (std::size_t i = 0; i < std::max(IN_SIGHT, gifters.size()); ++i)
        cells->add(make<CoinGiftItemRenderer>(_assets, i < gifters.size() ? gifters[i] : nullptr));
    const Size cell{cells->childAt(0).width(), cells->childAt(0).height()};
    auto list = add(make<ScrollView>(Size{IN_SIGHT * (cell.width + GAP) - GAP, cell.height}, Axis::x, cells));
    list->setElastic(false);
    list->lineUp(GAP);
    list->setY(cellsY);
    centreX(*list, panel());
}

void CoinGiftAcceptOverlayView::showThanks() {
    constexpr Ms SHRINK = 350_ms;
    const Rect heap = _coins->bounds();
    _coins->setPivot({_coins->localBounds().width / 2, _coins->localBounds().height});
    _coins->setPosition({heap.x + heap.width / 2, heap.bottom()});
    tween(*_coins, SHRINK).to(Prop::scale, 0);
    actionButton->setText(gettext("acceptGiftShareButton"));
    stage().touches().awaitGlance();
    closeButton->setVisible(true);
    for (const Ref<CompatibleButton>& button : {closeButton, actionButton}) button->setTouchable(true);
}

SKINNABLE(CoinGiftItemRenderer, Skinned, "com.kelo.mobile.slots.nox.view.gifts::CoinGiftItemRenderer",
          nameFont);

void CoinGiftItemRenderer::init() {
    constexpr double FRAME = 89, TOP = 10, RIM = 2, NAME_HEIGHT = 32;
    applyComponentSkin(*this);
    setTouchable(false);
    const auto card = add(getImage(_gifter ? TextureId::GIFT_CELL : TextureId::GIFT_CELL_EMPTY));
    if (!_gifter) return;
    const Rect area = card->bounds();
    auto portrait = add(make<Portrait>(_assets, FRAME));
    portrait->setY(TOP);
    centreX(*portrait, area);
    portrait->show(_gifter->picSquare);
    addText({RIM, TOP + FRAME + TOP / 2, area.width - 2 * RIM, NAME_HEIGHT}, nameFont, _gifter->firstName);
}

// ---- The pop-up

namespace {

class CoinGiftAcceptOverlayMediator final : public BaseSlotsOverlayMediator {
public:
    CoinGiftAcceptOverlayMediator(const Ref<CoinGiftAcceptOverlayView>& view, Ref<Object> startupItem)
        : BaseSlotsOverlayMediator("CoinGiftAcceptOverlayMediator", view),
          _view(*view),
          _startupItem(std::move(startupItem)) {
        on(NotesDirectGifts::CLAIM_COIN_GIFTS_COMPLETE, &CoinGiftAcceptOverlayMediator::claimed);
        on(NotesDirectGifts::CLAIM_COIN_GIFTS_FAILED, &CoinGiftAcceptOverlayMediator::leave);
    }

private:
    void onSigAction() override {
        if (!_isClaimed) return send(NotesDirectGifts::CLAIM_COIN_GIFTS);
        send(NotesSocial::SHARE_COINS_VIA_PRE_SELECTED_FRIEND_SELECTOR,
             ChosenFriends{"SendGiftBack", _view.gifters});
        dismissOverlay(false);
    }
    void claimed(const Notification& news) {
        const auto& coins = news.read<Ref<WithheldCoins>>();
        if (coins->coins > 0)  // otherwise they have been accepted on another device
            send(NotesAnimation::DO_COINS_TO_BALANCE, {_view.globalAnimationPosition(), coins->coins, coins});
        _isClaimed = true;
        _view.showThanks();
    }
    void leave() { dismissOverlay(false); }

    CoinGiftAcceptOverlayView& _view;
    const Ref<Object> _startupItem;  // the next startup item waits while this is kept
    bool _isClaimed = false;
};

class ShowCoinGiftAcceptOverlayCommand : public AbstractOverlayCommand {
    const char* singleOverlay() const override { return "CoinGiftAcceptOverlayMediator"; }
    OverlayVO createOverlayVO(const Notification& request) override {
        return make<CoinGiftAcceptOverlayMediator>(
            make<CoinGiftAcceptOverlayView>(assets(), request.read<Friends>()),
            core().proxy<StartUpProcedureProxy>().hold());
    }
};

}  // namespace

void bindGiftsOverlay(Core& core) {
    core.bind<ShowCoinGiftAcceptOverlayCommand>(NotesShowSlotsOverlay::SHOW_COIN_GIFT_ACCEPT_OVERLAY);
}

}  // namespace kelo
