#include "common/utils/Text.hpp"
#include "features/achievements/AchievementsPanels.hpp"
#include "features/achievements/AwardPicture.hpp"
#include "model/locale/Locale.hpp"
#include "runtime/display/Effect.hpp"
#include "shell/overlay/OverlayBackgrounds.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

// ---- What both tabs need

SKINNABLE(AchievementsPanel, Skinned, "com.kelo.mobile.slots.nox.view.achievements::AchievementsPanel",
          backgroundLeftColour, backgroundRightColour, badgeTitleStyle, badgeDescStyle, slotProgressFont,
          totalFont, clickInfoFont);

void AchievementsPanel::setTexts(std::string_view title, std::string_view description) {
    if (!_title) return;
    _title->setText(StringTools::toUpperCase(title));
    _description->setText(description);
}

void AchievementsPanel::addGround(const Rect& area, std::uint32_t colour) {
    constexpr double STRENGTH = 0.6;
    auto ground = add(getPanel(plainBox(colour), {area.width, area.height}));
    ground->setAlpha(STRENGTH);
    ground->setPosition({area.x, area.y});
}

void AchievementsPanel::addCount(Container& column, double y, std::size_t reached, std::size_t total,
                                 Ref<Node> mark) {
    constexpr double GAP = 12;
    const double height = 1.2 * slotProgressFont.size;
    auto text = make<Text>(Size{0, height}, slotProgressFont);
    text->setText({{std::to_string(reached), slotProgressFont}, {"/" + std::to_string(total), totalFont}});
    text->setAutoSize(AutoSize::horizontal);
    column.add(text);
    const Rect area{0, y, column.localBounds().width, height};
    if (!mark) return row({text.get()}, area, 0);
    column.add(*mark);
    row({mark.get(), text.get()}, area, GAP);
}

Ref<AwardPicture> AchievementsPanel::addAward(Container& parent, const AchievementModel& award, double size) {
    auto picture = parent.add(make<AwardPicture>(_assets, size));
    picture->show(_pictures(award), award.isLocked());
    return picture;
}

void AchievementsPanel::addTexts(Container& column, double y) {
    constexpr double MARGIN = 10, TITLE = 48, DESCRIPTION = 56;
    const double width = column.localBounds().width - 2 * MARGIN;
    _title = column.add(addText({MARGIN, y, width, TITLE}, badgeTitleStyle, ""));
    _description = column.add(addText({MARGIN, y + TITLE, width, DESCRIPTION}, badgeDescStyle, ""));
}

// ---- A badge of the grid

namespace {

class BadgeIconComponent final : public BaseComponent {
public:
    BadgeIconComponent(const CompatibleAssetsManager& assets, const AchievementModel& badge)
        : BaseComponent(assets), _badge(badge) {}
    void init() override {
        constexpr double STARS = 36, GAP = 2;
        _ground = add(getImage("popups/popupBadges/badgeBG"));
        for (int i = 0; i < 3; ++i) {
            auto star = add(getImage(int(_badge.timesAchieved) > i ? "popups/popupBadges/starSmallOn"
                                                                   : "popups/popupBadges/starSmallOff"));
            const double width = 3 * star->width() + 2 * GAP;
            star->setPosition(
                {(_ground->width() - width) / 2 + i * (star->width() + GAP), _ground->height() - STARS});
            star->setTouchable(false);
        }
    }
    void setChosen(bool isChosen) {
        _ground->setTexture(_assets.getTexture(isChosen ? "popups/popupBadges/badgeBGSelected"
                                                        : "popups/popupBadges/badgeBG"));
    }

private:
    const AchievementModel& _badge;
    Ref<Image> _ground;
};

constexpr double COLUMN = 300, HEIGHT = 388, BAR_GAP = 8, MARGIN = 8;

}  // namespace

// ---- The panel

SKINNABLE(NightwhirlBadgesPanelComponent, AchievementsPanel,
          "com.kelo.mobile.slots.nox.view.achievements::NightwhirlBadgesPanelComponent", badgeSizes,
          navButtonStyle, playButtonStyle, slotNumberStyle, lockedLevelFont);

void NightwhirlBadgesPanelComponent::init() {
    constexpr Size LABEL{550, 50};
    constexpr double GAP = 4;
    applyComponentSkin(*this);
    addGround({0, 0, COLUMN, HEIGHT}, backgroundLeftColour);
    addGround({COLUMN + GAP, 0, _size.width - COLUMN - GAP, HEIGHT}, backgroundRightColour);
    _column = add(make<Container>());
    _grid = add(make<ScrollView>(Size{_size.width - COLUMN - MARGIN, HEIGHT - MARGIN}, Axis::y));
    _grid->setPosition({COLUMN + MARGIN, MARGIN});
    if (_pages.empty()) return;
    addPageButton(false);
    const double bar = addPageButton(true)->height();
    _label = add(make<Text>(LABEL, slotNumberStyle));
    centre(*_label, {0, HEIGHT + BAR_GAP, _size.width, bar});
    turn(0);
}

Ref<Node> NightwhirlBadgesPanelComponent::addPageButton(bool isForward) {
    auto button = add(getScalableButton(navButtonStyle));
    button->name = isForward ? "next" : "previous";
    button->setIcon(getImage(isForward ? "buttons/arrowRight" : "buttons/arrowLeft"));
    button->setPosition({isForward ? _size.width - button->width() : 0, HEIGHT + BAR_GAP});
    button->takeEachTap();
    button->sigClick.add(this, [this, steps = isForward ? 1 : _pages.size() - 1] { turn(steps); });
    return button;
}

void NightwhirlBadgesPanelComponent::turn(std::size_t steps) {
    _page = (_page + steps) % _pages.size();
    _label->setText(std::to_string(_page + 1) + "/" + std::to_string(_pages.size()) + " Slots");
    showSlot();
    showBadges();
}

void NightwhirlBadgesPanelComponent::showSlot() {
    constexpr double COUNT = 205, HINT = 258, HINT_HEIGHT = 30, RIM = 4, SHADOW = 6;
    _column->removeAll();
    _title = _description = nullptr;
    _column->add(make<Image>(Size{COLUMN, HEIGHT}))->setAlpha(0);  // gives the column its size
    const Size size{badgeSizes.width, badgeSizes.height};
    auto picture = _column->add(make<LatePicture>(size));
    picture->setPosition({badgeSizes.x, badgeSizes.y});
    picture->show(page().picture);
    if (page().isLocked) picture->setEffect(make<ColourEffect>(greyscale()));
    auto frame = _column->add(getPanel({.ids = {"sloticons/frameGoldLeft001", "sloticons/frameGoldMiddle001",
                                                "", "sloticons/frameGoldLeft002", "", "",
                                                "sloticons/frameGoldLeft003", "sloticons/frameGoldMiddle003"},
                                        .flipLeftToRight = true},
                                       {size.width + 2 * RIM, size.height + 2 * RIM + SHADOW}));
    frame->setPosition({badgeSizes.x - RIM, badgeSizes.y - RIM});
    addCount(*_column, COUNT, page().unlocked, page().total, getImage(TextureId::POPUPS_BADGES_ICON_BADGES));
    if (!page().badges.empty())
        _column->add(
            addText({0, HINT, COLUMN, HINT_HEIGHT}, clickInfoFont, gettext("_badgesPanel_clickForInfo")));
    addPlayButton();
}

void NightwhirlBadgesPanelComponent::addPlayButton() {
    constexpr double GAP = 10, LINE = 50;
    if (page().isComingSoon) {
        _column->add(addText({0, HEIGHT - 2 * LINE, COLUMN, LINE}, lockedLevelFont,
                             gettext("_lobby_locked_isComingSoon")));
        return;
    }
    if (!page().isLocked) {
        auto button = _column->add(getScalableButton(playButtonStyle, gettext("_badgesPanel_PlaySlot")));
        centreX(*button, {0, 0, COLUMN, 0});
        button->setY(HEIGHT - button->height());
        button->sigClick.add(this, [this] { sigPlay.dispatch(page().slotId); });
        return;
    }
    auto lock = _column->add(getImage(TextureId::SLOT_ICONS_LOCK_ICON));
    auto text = _column->add(
        make<Text>(Size{0, lock->height()}, lockedLevelFont,
                   gettext("_lobby_locked_wordLevel") + " " + std::to_string(page().requiredLevel)));
    text->setAutoSize(AutoSize::horizontal);
    row({lock.get(), text.get()}, {0, HEIGHT - 2 * lock->height(), COLUMN, lock->height()}, GAP);
}

void NightwhirlBadgesPanelComponent::showBadges() {
    constexpr std::size_t PER_ROW = 6;
    constexpr double PICTURE = 82, PICTURE_Y = 5;
    Container& grid = _grid->content();
    grid.removeAll();
    for (std::size_t i = 0; i < page().badges.size(); ++i) {
        const Ref<AchievementModel>& badge = page().badges[i];
        auto cell = grid.add(make<BadgeIconComponent>(_assets, *badge));
        const Size size{cell->width(), cell->height()};
        const double gap = std::floor((_size.width - COLUMN - MARGIN - PER_ROW * size.width) / PER_ROW);
        cell->setPosition(
            {double(i % PER_ROW) * (size.width + gap), double(i / PER_ROW) * (size.height + 4)});
        cell->name = badge->id();
        addAward(*cell, *badge, PICTURE)->setPosition({(size.width - PICTURE) / 2, PICTURE_Y});
        onTap(*cell, this, [this, badge, cell = cell.get()] {
            for (const Ref<Node>& other : _grid->content().children())
                static_cast<BadgeIconComponent&>(*other).setChosen(other.get() == cell);
            showBadge(badge);
        });
    }
    _grid->measure();
    _grid->scrollTo(0);
}

void NightwhirlBadgesPanelComponent::showBadge(const Ref<AchievementModel>& badge) {
    constexpr double PICTURE = 130, STARS = 132, TEXTS = 182, GAP = 2;
    _column->removeAll();
    _column->add(make<Image>(Size{COLUMN, HEIGHT}))->setAlpha(0);
    addAward(*_column, *badge, PICTURE)->setX((COLUMN - PICTURE) / 2);
    Ref<Image> stars[3];
    for (unsigned i = 0; i < 3; ++i)
        stars[i] =
            _column->add(getImage(badge->timesAchieved > i ? TextureId::POPUPS_BADGES_GROWL_STAR_L_ON
                                                           : TextureId::POPUPS_BADGES_GROWL_STAR_L_OFF));
    row({stars[0].get(), stars[1].get(), stars[2].get()}, {0, STARS, COLUMN, stars[0]->height()}, GAP);
    addTexts(*_column, TEXTS);
    addPlayButton();
    sigChosen.dispatch(badge);
}

}  // namespace kelo
