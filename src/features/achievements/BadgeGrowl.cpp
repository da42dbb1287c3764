#include "features/achievements/BadgeGrowl.hpp"

#include "common/notes/OverlayNotes.hpp"
#include "common/notes/SocialNotes.hpp"
#include "features/achievements/AwardPicture.hpp"
#include "features/slot/SlotTranslation.hpp"
#include "model/locale/Locale.hpp"
#include "runtime/display/Tween.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/screen/AssetsManagerProxy.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- The view

SKINNABLE(BadgeProgressGrowl, BaseSlotsGrowlView, "com.kelo.mobile.slots.nox.view.growl::BadgeProgressGrowl",
          iconConfig, starGap, sharedStarSize, shareStyle, titleFont, titleY, badgeY, shareY, starContainerY);

void BadgeProgressGrowl::init() {
    constexpr double TITLE_HEIGHT = 40;
    BaseSlotsGrowlView::init();
    auto icon = add(make<AwardPicture>(_assets, iconConfig.width));
    icon->setPosition({iconConfig.x, iconConfig.y});
    icon->show(_icon, achievement->isLocked());
    auto ribbon = add(getImage(TextureId::POPUPS_BADGES_GROWL_BADGE));
    ribbon->setPosition({_background->width() - ribbon->width() - iconConfig.x, double(badgeY)});
    ribbon->setTouchable(false);

    const Rect between{iconConfig.right(), 0, ribbon->x() - iconConfig.right(), 0};
    auto title =
        add(make<Text>(Size{between.width, TITLE_HEIGHT}, titleFont, gettext("growlBadgeGenericTitle")));
    title->setPosition({between.x, double(titleY)});
    title->setTouchable(false);

    addStars();
    if (!achievement->isLocked() && _mayShare)
        addShareButton(ribbon->x());
    else
        centreX(*_stars, between);
}

// The growl shows the steps made so far, which may lead beyond the goal. More may follow while it waits for its turn,
// but those have a growl of their own.
void BadgeProgressGrowl::addStars() {
    constexpr double MOST = 8;  // stars; with a higher goal, each stands for several steps
    const double all = achievement->achievementGoal(), goal = std::min(all, MOST);
    const double steps =
        std::floor(std::min<double>(achievement->timesAchieved, all) * goal / std::max(all, 1.));
    _stars = add(make<Container>());
    _stars->setY(starContainerY);
    _stars->setTouchable(false);
    for (unsigned i = 0; i < goal; ++i) {
        auto star = _stars->add(getImage(i + 1 < steps ? TextureId::POPUPS_BADGES_GROWL_STAR_S_ON
                                                       : TextureId::POPUPS_BADGES_GROWL_STAR_S_OFF));
        star->setX((star->width() + starGap) * i);
        if (i + 1 == steps) _newest = star;
    }
}

void BadgeProgressGrowl::addShareButton(double right) {
    constexpr double GAP = 25;
    auto button = add(getScalableButton(shareStyle, gettext("growlBadgeShareButtonLabel")));
    button->setPosition({right - shareStyle.totalWidth - GAP, double(shareY)});
    button->setTouchSize({leastTouch().width / scaleX(), leastTouch().height / scaleY()});
    button->sigClick.add(this, [this] { sigShare.dispatch(); });
    _stars->setScale(sharedStarSize / _stars->height());
    _stars->setX(iconConfig.right() + GAP);
}

// The newest star falls into place and shines.
void BadgeProgressGrowl::onShowCompleted() {
    if (!_newest) return;
    const Rect place = _newest->bounds();
    auto addThere = [&](const char* id) {
        auto image = _stars->add(getImage(id));
        image->setPivot({image->width() / 2, image->height() / 2});
        image->setPosition({place.x + place.width / 2, place.y + place.height / 2});
        return image;
    };
    auto star = addThere(TextureId::POPUPS_BADGES_GROWL_STAR_S_ON);
    tween(*star, 0.5_s).from(Prop::alpha, 0).delay(0.1_s).ease(ease::linear);
    tween(*star, 0.6_s).from(Prop::scale, 1.8).delay(0.2_s).ease(ease::bounceOut);
    auto shine = addThere(TextureId::POPUPS_BADGES_GROWL_STAR_SHINE);
    shine->setAlpha(0);
    shine->setScale(0);
    tween(*shine, 0.3_s).to(Prop::alpha, 1).to(Prop::scale, 1.5).delay(0.5_s).repeat(1).yoyo();
    tween(*shine, 0.5_s).to(Prop::rotation, M_PI / 2).delay(0.5_s);
}

// ---- Its mediator and command

namespace {

class BadgeProgressGrowlMediator final : public BaseGrowlMediator {
public:
    explicit BadgeProgressGrowlMediator(Ref<BadgeProgressGrowl> view)
        : BaseGrowlMediator(view), _view(std::move(view)) {}
    void onRegister() override {
        BaseGrowlMediator::onRegister();
        _view->sigShare.once(this, &BadgeProgressGrowlMediator::share);
    }

private:
    void share() {
        const Ref<AchievementModel>& badge = _view->achievement;
        auto texts = core().proxy<TranslationLoadManager>().getSlotTranslations(badge->slotId());
        send(NotesSocial::PUBLISH_ACHIEVEMENT,
             AchievementPost{badge, texts ? texts->getAchievment(*badge->definition).title
                                          : gettext("growlBadgeGenericTitle")});
        _view->hide();
    }

    const Ref<BadgeProgressGrowl> _view;
};

class ShowBadgeProgressGrowlCommand : public AbstractGrowlCommand {
    bool isGrowlDisabled() const override { return areAchievementsSuppressed(core()); }
    GrowlVO createGrowlVO(const Notification& request) override {
        const auto& badge = request.read<Ref<AchievementModel>>();
        auto view = make<BadgeProgressGrowl>(*core().proxy<MobileAssetsManagerProxy>().assetManager, badge,
                                             iconOf(core(), *badge),
                                             core().proxy<MobileSessionProxy>().isFacebookUser());
        view->slides = true;
        return make<BadgeProgressGrowlMediator>(view);
    }
};

}  // namespace

void bindBadgeGrowl(rt::Core& core) {
    core.bind<ShowBadgeProgressGrowlCommand>(NotesShowSlotsGrowl::SHOW_BADGE_PROGRESS_GROWL);
    core.bind<ShowBadgeProgressGrowlCommand>(NotesShowSlotsGrowl::SHOW_BADGE_UNLOCKED_GROWL);
}

}  // namespace kelo
