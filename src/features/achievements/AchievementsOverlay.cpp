#include "features/achievements/AchievementsOverlay.hpp"

#include "common/notes/OverlayNotes.hpp"
#include "common/notes/PlayerNotes.hpp"
#include "common/notes/SoundTypes.hpp"
#include "features/lobby/LobbyPictures.hpp"
#include "features/lobby/Navigation.hpp"
#include "features/lobby/screen/Toolbar.hpp"
#include "features/slot/SlotTranslation.hpp"
#include "model/locale/Locale.hpp"
#include "model/machines/SlotStatus.hpp"
#include "shell/overlay/OverlayCommands.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- The view

SKINNABLE(AchievementsAndTrophiesOverlayView, BaseSlotsOverlayView,
          "com.kelo.mobile.slots.nox.view.achievements::AchievementsAndTrophiesOverlayView", panelArea, tabX,
          tabWidth, labelStyle, labelOffStyle);

Ref<Container> AchievementsAndTrophiesOverlayView::createBackground() {
    return AchievementsBackgroundFactory.create(_assets);
}

void AchievementsAndTrophiesOverlayView::init() {
    constexpr double RIM = 61;
    using enum AchievementType;
    BaseSlotsOverlayView::init();
    _tabs = add(make<HeaderTabs>(
        _assets,
        std::vector<HeaderTabs::Tab>{
            {"trophies", TextureId::POPUPS_BADGES_ICON_TROPHIES, gettext("_badgesPanel_TrophyTitle")},
            {"badges", TextureId::POPUPS_BADGES_ICON_BADGES, gettext("_badgesPanel_BadgesTitle")}},
        HeaderTabs::Look{double(tabWidth), labelStyle, labelOffStyle}));
    _tabs->setPosition({double(tabX), RIM});
    _tabs->sigChosen.add(this, [this](std::size_t tab) {
        sigTabChosen.dispatch();
        open(tab ? BADGE : TROPHY);
    });
    open(_firstTab);
}

// The panel stands a little below the middle, because the tabs stick out above it.
void AchievementsAndTrophiesOverlayView::placeWithin(const Rect& stage) {
    constexpr double RISE = 30;
    setPosition({std::floor(stage.x + stage.width / 2), std::floor(stage.y + (stage.height + RISE) / 2)});
}

void AchievementsAndTrophiesOverlayView::open(AchievementType tab) {
    const bool showsTrophies = tab == AchievementType::TROPHY;
    _tabs->open(showsTrophies ? 0 : 1);
    if (_panel) _panel->close();
    const Size size{panelArea.width, panelArea.height};
    if (showsTrophies)
        _panel = make<TrophiesPanelComponent>(_assets, size, _contents.pictures, _contents.trophies);
    else
        _panel = make<NightwhirlBadgesPanelComponent>(_assets, size, _contents.pictures, _contents.pages);
    _panel->setPosition({panelArea.x, panelArea.y});
    _panel->sigChosen.add(this, [this](const Ref<AchievementModel>& award) { sigChosen.dispatch(award); });
    _panel->sigPlay.add(this, [this](const std::string& slot) { sigPlaySlot.dispatch(slot); });
    add(*_panel);
    add(*closeButton);  // on top
}

// ---- Its mediator

namespace {

class AchievementsAndTrophiesOverlayMediator final : public BaseSlotsOverlayMediator {
public:
    explicit AchievementsAndTrophiesOverlayMediator(Ref<AchievementsAndTrophiesOverlayView> view)
        : BaseSlotsOverlayMediator(uniqueMediatorName(), view), _view(std::move(view)) {}
    void onRegister() override {
        BaseSlotsOverlayMediator::onRegister();
        _view->sigChosen.add(this, &AchievementsAndTrophiesOverlayMediator::choose);
        _view->sigPlaySlot.once(this, &AchievementsAndTrophiesOverlayMediator::play);
        core().proxy<TranslationLoadManager>().sigTranslationLoaded.add(
            this, &AchievementsAndTrophiesOverlayMediator::showTexts);
    }

private:
    void choose(const Ref<AchievementModel>& award) {
        send(notifications::NotesSound::PLAY_SFX_SOUND, SoundTypes::SELECT);
        _chosen = award;
        if (award->slotId().empty()) {
            const std::string own = "achievement." + award->id();
            if (Locale::getInstance().contains(own + ".title"))
                return _view->setTexts(gettext(own + ".title"), gettext(own + ".description"));
            return _view->setTexts(award->definition->Name, award->definition->Description);  // a new award
        }
        auto& translations = core().proxy<TranslationLoadManager>();
        if (auto texts = translations.getSlotTranslations(award->slotId())) return showTexts(texts);
        translations.loadSlotTranslations(award->slotId());
    }
    void showTexts(const Ref<SlotTranslation>& texts) {
        if (!_chosen || _chosen->slotId() != texts->slotId) return;
        const AchievementTranslation own = texts->getAchievment(*_chosen->definition);
        _view->setTexts(own.title, own.description);
    }
    void play(const std::string& slot) {
        openMachine(core(), slot);
        dismissOverlay(false);
    }

    const Ref<AchievementsAndTrophiesOverlayView> _view;
    Ref<AchievementModel> _chosen;
};

// ---- What opens it

class ShowAchievementsOverlayCommand : public AbstractOverlayCommand {
    OverlayVO createOverlayVO(const Notification& request) override {
        if (areAchievementsSuppressed(core())) return {};
        const AchievementType* tab = std::any_cast<AchievementType>(&request.body);
        const auto& achievements = core().proxy<AchievementsProxy>().achievementsMap();
        return make<AchievementsAndTrophiesOverlayMediator>(make<AchievementsAndTrophiesOverlayView>(
            assets(),
            AchievementsAndTrophiesOverlayView::Contents{
                achievements->getTrophies(), pagesOf(*achievements),
                [&core = core()](const AchievementModel& award) { return iconOf(core, award); }},
            tab ? *tab : AchievementType::TROPHY));
    }
    std::vector<BadgePage> pagesOf(const AchievementsMap& achievements) {
        const SlotPlayableStatus status(core());
        std::vector<BadgePage> pages;
        for (const Ref<IMobileSlotModel>& slot : core().proxy<SlotsProxy>().slots())
            pages.push_back(
                {.slotId = slot->id(),
                 .picture = core().proxy<LobbyPicturesProxy>().find(*slot, LobbySkinStyleSize::SQUARE),
                 .requiredLevel = slot->requiredLevel(),
                 .isLocked = status.isLevelLocked(*slot),
                 .isComingSoon = status.isComingSoonLocked(*slot),
                 .badges = achievements.getBadgesForSlot(slot->id()),
                 .unlocked = achievements.getTotalBadgesUnlockedForSlot(slot->id()),
                 .total = achievements.getTotalBadgesForSlot(slot->id())});
        return pages;
    }
};

}  // namespace

void bindAchievementsOverlay(Core& core) {
    core.bind<ShowAchievementsOverlayCommand>(NotesShowSlotsOverlay::SHOW_ACHIEVEMENTS_OVERLAY);
    addToolbarButton(core, {.place = ToolbarPlace::TROPHIES,
                            .icon = TextureId::SB_ICON_TROPHIES,
                            .tapped =
                                [](Core& core, CompatibleButton&) {
                                    core.send(NotesShowSlotsOverlay::SHOW_ACHIEVEMENTS_OVERLAY, {});
                                },
                            .isOffered = [](Core& core) { return !areAchievementsSuppressed(core); }});
}

}  // namespace kelo
