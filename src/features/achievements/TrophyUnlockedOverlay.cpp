#include "features/achievements/TrophyUnlockedOverlay.hpp"

#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "common/utils/Numbers.hpp"
#include "common/utils/Text.hpp"
#include "features/achievements/AwardPicture.hpp"
#include "features/slot/SlotTranslation.hpp"
#include "model/awards/Rewards.hpp"
#include "model/locale/LocaleProxy.hpp"
#include "model/player/GameSpecification.hpp"
#include "runtime/display/Tween.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- The view

SKINNABLE(TrophyUnlockedOverlay, SimpleMessageOverlay,
          "com.kelo.mobile.slots.nox.view.achievements::TrophyUnlockedOverlay", medalY, medalSize,
          unlockMessageY, bonusY, shareMessageY, unlockMessageStyle, bonusLabelStyle, bonusAmountStyle,
          shareMessageStyle);

TrophyUnlockedOverlay::TrophyUnlockedOverlay(const CompatibleAssetsManager& assets,
                                             Ref<AchievementModel> achievement, PictureSource icon,
                                             const TrophyTexts& texts)
    : SimpleMessageOverlay(
          assets, {.title = texts.title,
                   .action = texts.shareMessage.empty() ? "OK" : gettext("levelUpShareButtonLabel")}),
      achievement(std::move(achievement)),
      texts(texts),
      _icon(std::move(icon)) {}

void TrophyUnlockedOverlay::init() {
    constexpr double LIGHT = 96;  // the rays begin behind the ribbon
    SimpleMessageOverlay::init();
    addFeast({panel().width / 2, LIGHT});
    addMedal();
    const double lower = texts.shareMessage.empty() ? 24 : 0;  // fills the gap of the missing share message
    addLine(texts.unlockMessage, unlockMessageStyle, unlockMessageY + lower);
    addBonus(bonusY + lower);
    addLine(texts.shareMessage, shareMessageStyle, shareMessageY);
}

Ref<Container> TrophyUnlockedOverlay::createBackground() {
    return OverlayBackgroundFactory{DefaultOverlayBackgroundFactory.panel, {800, 516}, {800, 540}}.create(
        _assets);
}

// The medal stands out above the panel.
void TrophyUnlockedOverlay::placeWithin(const Rect& stage) {
    setPosition({std::floor(stage.x + stage.width / 2), std::floor(stage.y + (stage.height - medalY) / 2)});
}

void TrophyUnlockedOverlay::addMedal() {
    constexpr double RAYS = 2.8, LAUREL = 1.2;  // of the medal's size
    _medal = make<Container>();
    addAt(*_medal, indexOf(*_titleBorder));
    _medal->setTouchable(false);
    const Point middle{panel().width / 2, medalY + medalSize / 2.};
    auto addImageOfWidth = [&](const char* id, double width) {
        auto image = _medal->add(getImage(id));
        image->setPivot({image->width() / 2, image->height() / 2});
        image->setScale(width / image->width());
        return image;
    };
    _rays = addImageOfWidth(TextureId::POPUP_GFX_GLOW, RAYS * medalSize);
    addImageOfWidth(TextureId::POPUP_GFX_TROPHY_BG, LAUREL * medalSize);
    auto icon = _medal->add(make<AwardPicture>(_assets, medalSize));
    icon->setPosition({-medalSize / 2., -medalSize / 2.});
    icon->show(_icon, false);
    _medal->setPosition(middle);
}

void TrophyUnlockedOverlay::addLine(std::string_view text, const FontStyle& style, double top) {
    constexpr double MARGIN = 40, HEIGHT = 50;
    auto line = add(make<Text>(Size{panel().width - 2 * MARGIN, HEIGHT}, style, text));
    line->setAutoScale(true);
    line->setPosition({MARGIN, top});
    line->setTouchable(false);
}

void TrophyUnlockedOverlay::addBonus(double top) {
    constexpr double MARGIN = 30, LABEL = 0.38;  // of the plate
    constexpr double SHADOW = 9;                 // below it
    auto plate = add(make<Container>());
    auto left = plate->add(getImage(TextureId::POPUP_GFX_YOUR_BONUS)),
         right = plate->add(getImage(TextureId::POPUP_GFX_YOUR_BONUS));
    const double width = 2 * left->width(), height = left->height() - SHADOW;
    right->setScaleX(-1);
    right->setX(width);
    auto label = plate->add(make<Text>(Size{LABEL * width, height}, bonusLabelStyle,
                                       StringTools::toUpperCase(gettext("levelUpYourBonus"))));
    label->setAutoScale(true);
    label->setX(MARGIN);
    auto coin = plate->add(getImage(TextureId::POPUP_GFX_YOUR_BONUS_COIN));
    coin->setX(label->bounds().right());
    centreY(*coin, {0, 0, 0, height});
    const double amountX = coin->bounds().right();
    _amount = plate->add(make<Text>(Size{width - amountX - MARGIN, height}, bonusAmountStyle,
                                    formatCoins(achievement->coins())));
    _amount->setAutoScale(true);
    _amount->setX(amountX);
    plate->setTouchable(false);
    plate->setY(top);
    centreX(*plate, panel());
}

void TrophyUnlockedOverlay::show() {
    SimpleMessageOverlay::show();
    tween(*_medal, 0.6_s).from(Prop::y, _medal->y() - 2 * medalSize).delay(0.3_s).ease(ease::bounceOut);
    tween(*_rays, 20_s).to(Prop::rotation, 2 * M_PI).ease(ease::linear).repeat(-1);
    animateNumbericText(*_amount, 0, achievement->coins() / 100, 600_ms);
}

// ---- Its mediator and command

namespace {

// After a tap on the button the bonus flies to the balance. If the overlay closes in any other way, the balance shows
// the bonus then.
class TrophyUnlockedOverlayMediator final : public BaseSlotsOverlayMediator {
public:
    TrophyUnlockedOverlayMediator(Ref<TrophyUnlockedOverlay> view, Ref<WithheldCoins> bonus)
        : BaseSlotsOverlayMediator(uniqueMediatorName(), view),
          _view(std::move(view)),
          _bonus(std::move(bonus)) {}
    void onRemove() override {
        BaseSlotsOverlayMediator::onRemove();
        _bonus = nullptr;
    }

private:
    void onSigAction() override {
        if (const auto bonus = std::exchange(_bonus, nullptr); bonus && bonus->isAwaited())
            send(NotesAnimation::DO_COINS_TO_BALANCE, {view->globalAnimationPosition(), bonus->coins, bonus});
        if (!_view->texts.shareMessage.empty())
            send(NotesSocial::PUBLISH_ACHIEVEMENT, AchievementPost{_view->achievement, _view->texts.title});
        dismissOverlay(true);
    }

    const Ref<TrophyUnlockedOverlay> _view;
    Ref<WithheldCoins> _bonus;
};

class ShowTrophyUnlockedOverlayCommand : public AbstractOverlayCommand {
    OverlayVO createOverlayVO(const Notification& request) override {
        if (areAchievementsSuppressed(core())) return {};
        const auto& trophy = request.read<Ref<AchievementModel>>();
        auto view = make<TrophyUnlockedOverlay>(assets(), trophy, iconOf(core(), *trophy), textsOf(*trophy));
        return make<TrophyUnlockedOverlayMediator>(
            view, core().proxy<BalanceProxy>().withholdAward(trophy->coins()));
    }
    TrophyTexts textsOf(const AchievementModel& trophy) {
        const bool isEnglish =
            core().proxy<LocaleProxy>().primaryLocaleCode() == LocaleProxy::DEFAULT_LOCALE_CODE;
        auto keyOf = [&](const std::string& own, const char* generic) {
            const std::string key = own + trophy.id();
            return isEnglish && Locale::getInstance().contains(key) ? key : generic;
        };
        AchievementTranslation texts;
        if (auto slot = core().proxy<TranslationLoadManager>().getSlotTranslations(trophy.slotId()))
            texts = slot->getTrophyUnlocked(trophy.id());
        if (texts.title.empty()) texts.title = gettext(keyOf("descriptionTitle_", "achievementGenericTitle"));
        if (texts.description.empty())
            texts.description = gettext(keyOf("descriptionMessage_", "achievementGenericTrophyMessage"));
        return {StringTools::toUpperCase(texts.title),
                withTokens(texts.description, {{"name", trophy.id()},
                                               {"goal", trophy.amountText(trophy.achievementGoal())},
                                               {"coins", formatCoins(trophy.coins())}}),
                offerToShare()};
    }
    std::string offerToShare() {
        const auto gift =
            core().proxy<MobileGameSpecificationProxy>().getOpenGiftSpecOrNull("TrophyUnlocked");
        if (!gift || !core().proxy<MobileSessionProxy>().isFacebookUser()) return {};
        return gettext("achievementShare", {{"coins", formatCoins(gift->CoinsAmount)},
                                            {"numRecipients", double(gift->MaxOpenGiftUniqueClaimants)}});
    }
};

}  // namespace

void bindTrophyUnlocked(rt::Core& core) {
    core.bind<ShowTrophyUnlockedOverlayCommand>(NotesShowSlotsOverlay::SHOW_TROPHY_UNLOCKED_OVERLAY);
}

}  // namespace kelo
