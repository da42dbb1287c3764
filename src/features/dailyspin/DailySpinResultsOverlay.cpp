#include "features/dailyspin/DailySpinResultsOverlay.hpp"

#include <cmath>

#include "common/notes/LoginNotes.hpp"
#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "common/utils/Numbers.hpp"
#include "features/posts/StreamPosts.hpp"
#include "features/social/Permissions.hpp"
#include "features/vip/VipUtils.hpp"
#include "model/awards/Rewards.hpp"
#include "model/locale/Locale.hpp"
#include "runtime/value/Number.hpp"
#include "services/platform/PlatformRecords.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;
using Id = TextureId;

// ---- The view

SKINNABLE(DailySpinResultsOverlay, BaseSlotsOverlayView,
          "com.kelo.mobile.slots.nox.view.overlay.dailyspin::DailySpinResultsOverlay", prizeX, coinsY, totalY,
          partsBox, invitationBox, totalStyle, reasonStyle, coinsStyle, invitationStyle, connectButtonStyle,
          friendsButtonStyle);

void DailySpinResultsOverlay::init() {
    BaseSlotsOverlayView::init();
    addHeading(gettext("dailySpinTitle"));
    addPrize();
    addParts();
    if (_invitation == Invitation::CONNECT) inviteToConnect();
    if (_invitation == Invitation::SHOW_FRIENDS) inviteToShowFriends();
    if (_canShare) addShareRow();
}

Ref<Container> DailySpinResultsOverlay::createBackground() {
    return SettingsBackgroundFactory.create(_assets);
}

Ref<CompatibleButton> DailySpinResultsOverlay::createActionButton() {
    auto button = BaseSlotsOverlayView::createActionButton();
    button->setText(gettext("ui.collectBonusButton.collect.collect"));
    centreX(*button, {0, 0, 2. * prizeX, 0});
    return button;
}

void DailySpinResultsOverlay::addPrize() {
    constexpr double MARGIN = 30;
    auto placed = [&](const Ref<Node>& part, double middle) {
        add(*part);
        part->setTouchable(false);
        centre(*part, {0, 0, 2. * prizeX, 2 * middle});
    };
    addFeast({double(prizeX), double(coinsY)});
    placed(getImage(Id::DB_COIN_GRAPHIC), coinsY);
    const double height = 1.3 * totalStyle.size;
    _total = make<Text>(Size{2 * (prizeX - MARGIN), height}, totalStyle, formatCoins(_prize.totalAmount));
    _total->setAutoScale(true);
    placed(_total, totalY);
}

void DailySpinResultsOverlay::addParts() {
    constexpr double MARGIN = 20;
    const TiledSkin frame{
        .ids = {Id::PAYMENT_COMPLETE_ITEM_BG_OFF_LEFT_001, Id::PAYMENT_COMPLETE_ITEM_BG_OFF_MIDDLE_001,
                Id::PAYMENT_COMPLETE_ITEM_BG_OFF_RIGHT_001, Id::PAYMENT_COMPLETE_ITEM_BG_OFF_LEFT_002,
                Id::PAYMENT_COMPLETE_ITEM_BG_OFF_MIDDLE_002, Id::PAYMENT_COMPLETE_ITEM_BG_OFF_RIGHT_002,
                Id::PAYMENT_COMPLETE_ITEM_BG_OFF_LEFT_003, Id::PAYMENT_COMPLETE_ITEM_BG_OFF_MIDDLE_003,
                Id::PAYMENT_COMPLETE_ITEM_BG_OFF_RIGHT_003}};
    add(getPanel(frame, {partsBox.width, partsBox.height}))->setPosition({partsBox.x, partsBox.y});
    const bool isMultiplied = std::abs(_prize.multiplier - 1) > 0.001;
    const double height = (partsBox.height - MARGIN / 2) / double(_prize.parts.size() + isMultiplied);
    Rect line{partsBox.x + MARGIN, partsBox.y + MARGIN / 4, partsBox.width - 2 * MARGIN, height};
    for (const auto& [reason, coins] : _prize.parts) {
        auto shown = addLine(line, reason, formatCoins(coins));
        const Text& value = dynamic_cast<Text&>(shown->childAt(shown->children().size() - 1));
        double left = value.x() + value.textBounds().x;
        auto mark = [&](const char* id) {
            auto image = shown->add(getImage(id));
            left -= image->width() + 8;
            image->setX(left);
            centreY(*image, {0, 0, 0, height});
        };
        mark(Id::DB_ICON_COIN);
        if (_lines.size() > 1) mark(Id::DB_ICON_PLUS);
        line.y += height;
    }
    if (!isMultiplied) return;
    auto shown = addLine(line, "", "x" + numberText(std::round(100 * _prize.multiplier) / 100));
    auto card = shown->add(getImage(VipUtils::tierPicture(_assets, Id::VIP_TAB, _prize.tier)));
    card->setScale(std::min(1., (height - MARGIN / 2) / card->height()));
    centreY(*card, {0, 0, 0, height});
    auto tier = shown->add(make<Text>(Size{line.width / 2, height}, reasonStyle, _prize.tier));
    tier->setX(card->width() + MARGIN);
}

Ref<Container> DailySpinResultsOverlay::addLine(const Rect& area, std::string_view reason,
                                                std::string_view value) {
    constexpr std::uint32_t GOLD = 0xD98A00;
    constexpr double REASON = 0.55;  // of the width
    auto line = add(make<Container>());
    line->setPosition({area.x, area.y});
    if (!_lines.empty()) line->add(make<Image>(Size{area.width, 2}, GOLD))->setAlpha(0.5);
    auto left = line->add(make<Text>(Size{REASON * area.width, area.height}, reasonStyle, reason));
    left->setAutoScale(true);
    line->add(make<Text>(Size{area.width, area.height}, coinsStyle, value));
    _lines.push_back(line);
    return line;
}

Ref<CompatibleButton> DailySpinResultsOverlay::addInvitation(const ButtonStyle& style,
                                                             std::string_view text) {
    auto button = add(getScalableButton(style, text));
    button->setX(invitationBox.right() - button->width());
    button->sigClick.add(this, [this] { sigInvited.dispatch(_invitation); });
    return button;
}

void DailySpinResultsOverlay::inviteToConnect() {
    auto button = addInvitation(connectButtonStyle, gettext("dailySpinConnect"));
    button->setIcon(getImage(Id::LOGIN_ICON_FB), Align::left, 0.17 * button->width());
    button->setY(invitationBox.bottom() - button->height());
    auto text = add(make<Text>(Size{invitationBox.width, button->y() - invitationBox.y}, invitationStyle,
                               gettext("dailySpinInvitation")));
    text->setPosition({invitationBox.x, invitationBox.y});
    text->setAutoScale(true);
}

void DailySpinResultsOverlay::inviteToShowFriends() {
    auto button = addInvitation(friendsButtonStyle, gettext("permissions.user_friends.dailyspin.button"));
    button->setY(invitationBox.y);
    auto friends = add(getImage(Id::DAILY_BONUS_UNLOCK_FRIENDS));
    friends->setX(invitationBox.x);
    centreY(*friends, button->bounds());
}

// The row stands beside the collect button. For guests it stands above, because the connect button is beside it.
void DailySpinResultsOverlay::addShareRow() {
    constexpr double GAP = 14, ABOVE = 56;
    const bool isGuest = _invitation == Invitation::CONNECT;
    auto line = add(make<Container>());
    _share = line->add(getCheckBox(Id::POPUP_GFX_TICK_UNSELECTED, Id::POPUP_GFX_TICK_SELECTED, !isGuest));
    auto label = line->add(make<Text>(Size{0, _share->height()}, reasonStyle, gettext("dailySpinShare")));
    label->setAutoSize(AutoSize::horizontal);
    label->setX(_share->width() + GAP);
    onTap(*label, this, [this] { _share->setOn(!_share->isOn()); });
    centre(*line, actionButton->bounds());
    if (isGuest)
        line->setY(actionButton->y() - ABOVE);
    else
        line->setX(invitationBox.x);
}

// The lines appear one after the other, then the total counts up.
void DailySpinResultsOverlay::show() {
    static constexpr Ms FADE = 200_ms, BEGIN = 350_ms, COUNT = 800_ms;
    BaseSlotsOverlayView::show();
    Ms delay = BEGIN;
    for (const Ref<Container>& line : _lines) {
        line->setAlpha(0);
        fade(*line, 1, FADE).delay(delay);
        delay += FADE;
    }
    _total->setText("0");
    loop().after(this, delay,
                 [this] { animateNumbericText(*_total, 0, std::floor(_prize.totalAmount / 100), COUNT); });
}

// ---- Its mediator

void DailySpinResultsOverlayMediator::onRegister() {
    BaseSlotsOverlayMediator::onRegister();
    _view->sigInvited.once(this, &DailySpinResultsOverlayMediator::accept);
}

void DailySpinResultsOverlayMediator::onRemove() {
    _prize = {};
    BaseSlotsOverlayMediator::onRemove();
}

void DailySpinResultsOverlayMediator::accept(DailySpinResultsOverlay::Invitation invitation) {
    if (invitation == DailySpinResultsOverlay::Invitation::CONNECT)
        send(NotesFacebook::FACEBOOK_CONNECT_FROM_GUEST);
    else
        send(NotesShowSlotsOverlay::SHOW_PERMISSIONS_REQUEST_OVERLAY,
             PermissionsRequestViewModel{
                 .permissions = {std::string(UserPermissions::USER_FRIENDS)},
                 .textKeys = "permissions.user_friends.dailyspin",
                 .completeNotification = Notification(NotesFacebook::REFRESH_AFTER_ENABLING_USER_FRIENDS, {}),
                 .insertIndex = 0});
    dismissOverlay(true);
}

void DailySpinResultsOverlayMediator::onSigAction() {
    send(NotesAnimation::DO_COINS_TO_BALANCE, {_view->globalAnimationPosition(), _prize.details.totalAmount,
                                               std::exchange(_prize.coins, nullptr)});
    if (_view->willShare())
        shareWithFriends(core(), {NotesSocial::PUBLISH_DAILY_SPIN_RESULTS, _prize.details.totalAmount});
    BaseSlotsOverlayMediator::onSigAction();
}

}  // namespace kelo
