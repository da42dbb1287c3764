#include "common/contracts/Device.hpp"
#include "common/utils/Numbers.hpp"
#include "features/achievements/AchievementsPanels.hpp"
#include "features/achievements/AwardPicture.hpp"
#include "model/locale/Locale.hpp"
#include "runtime/display/ListView.hpp"
#include "shell/overlay/OverlayBackgrounds.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

namespace {

constexpr std::size_t PER_ROW = 6, ROWS = 4;  // the rows that are visible at once, even if some stay empty

// One shelf of the list. While the list scrolls, shelves are reused for other trophies.
class TrophiesListRenderer final : public BaseComponent {
public:
    TrophiesListRenderer(const CompatibleAssetsManager& assets, Size size, const AwardPictures& pictures,
                         const Ref<AchievementModel>& chosen)
        : BaseComponent(assets), _size(size), _pictures(pictures), _chosen(chosen) {}

    void init() override {
        constexpr double PART = 0.86;
        const TiledSkin plank{.ids = {TextureId::POPUPS_BADGES_SHELF_LEFT,
                                      TextureId::POPUPS_BADGES_SHELF_MIDDLE,
                                      TextureId::POPUPS_BADGES_SHELF_RIGHT}};
        auto shelf = add(getPanel(plank, {_size.width, 0}));
        shelf->setY(_size.height - shelf->height());
        const double width = _size.width / PER_ROW, picture = PART * _size.height;
        for (std::size_t i = 0; i < PER_ROW; ++i) {
            Cell& cell = _cells[i];
            cell.place = add(make<Container>());
            cell.place->setX(double(i) * width);
            // An invisible image makes the whole cell touchable.
            cell.place->add(make<Image>(Size{width, _size.height}))->setAlpha(0);
            cell.frame = cell.place->add(getPanel(darkBox(), {width, _size.height - shelf->height() / 2}));
            cell.picture = cell.place->add(make<AwardPicture>(_assets, picture));
            cell.picture->setPosition({(width - picture) / 2, 2});
            onTap(*cell.place, this, [this, i] { sigTrophySelected.dispatch(_cells[i].trophy); });
        }
    }
    void setData(const Achievements& trophies, std::size_t row) {
        for (std::size_t i = 0; i < PER_ROW; ++i) {
            Cell& cell = _cells[i];
            const std::size_t index = row * PER_ROW + i;
            cell.trophy = index < trophies.size() ? trophies[index] : nullptr;
            cell.place->setVisible(bool(cell.trophy));
            if (!cell.trophy) continue;
            cell.place->name = cell.trophy->id();
            cell.picture->show(_pictures(*cell.trophy), cell.trophy->isLocked());
        }
        showChosen();
    }
    void showChosen() {
        for (Cell& cell : _cells) cell.frame->setVisible(cell.trophy && cell.trophy == _chosen);
    }

    Signal<Ref<AchievementModel>> sigTrophySelected;

private:
    struct Cell {
        Ref<Container> place;
        Ref<Node> frame;
        Ref<AwardPicture> picture;
        Ref<AchievementModel> trophy;
    };
    const Size _size;
    const AwardPictures& _pictures;
    const Ref<AchievementModel>& _chosen;
    std::array<Cell, PER_ROW> _cells;
};

}  // namespace

SKINNABLE(TrophiesPanelComponent, AchievementsPanel,
          "com.kelo.mobile.slots.nox.view.achievements::TrophiesPanelComponent", columnWidth, awardBoxHeight,
          progressFont, awardFont, awardCoinsFont);

void TrophiesPanelComponent::init() {
    constexpr double GAP = 12, BAR = 14;
    applyComponentSkin(*this);
    addGround({0, 0, double(columnWidth), _size.height}, backgroundLeftColour);
    _column = add(make<Container>());
    const Size area{_size.width - columnWidth - GAP, _size.height},
        shelf{area.width - BAR, area.height / ROWS};
    addGround({columnWidth + GAP, 0, area.width, area.height}, backgroundRightColour);
    _list = add(make<ListView>(
        area, shelf.height,
        [this, shelf] {
            auto renderer = make<TrophiesListRenderer>(_assets, shelf, _pictures, _chosen);
            renderer->sigTrophySelected.add(this, &TrophiesPanelComponent::choose);
            sigChosen.add(renderer.get(), &TrophiesListRenderer::showChosen);
            return renderer;
        },
        [this](Node& shelf, std::size_t row) {
            static_cast<TrophiesListRenderer&>(shelf).setData(_trophies, row);
        }));
    _list->setX(columnWidth + GAP);
    _list->replaceRows(std::max(ROWS, (_trophies.size() + PER_ROW - 1) / PER_ROW));
    showSummary();
}

void TrophiesPanelComponent::clearColumn() {
    _column->removeAll();
    // An invisible image gives the column its size.
    _column->add(make<Image>(Size{double(columnWidth), _size.height}))->setAlpha(0);
}

void TrophiesPanelComponent::showSummary() {
    constexpr double CUP_Y = 0.04, COUNT_Y = 0.58, HINT_Y = 0.74;  // parts of the height
    constexpr double LAUREL = 282, CUP = 192;
    clearColumn();
    const Rect area{0, CUP_Y * _size.height, double(columnWidth), (COUNT_Y - CUP_Y) * _size.height};
    for (auto [id, width] : {std::pair{TextureId::POPUP_GFX_GLOW, double(columnWidth)},
                             std::pair{TextureId::POPUP_GFX_TROPHY_BG, LAUREL},
                             std::pair{TextureId::POPUPS_BADGES_TROPHY_CUP, CUP}}) {
        auto image = _column->add(getImage(id));
        image->setScale(width / image->width());
        centre(*image, area);
    }
    const auto unlocked = std::ranges::count_if(_trophies, [](auto& trophy) { return !trophy->isLocked(); });
    addCount(*_column, COUNT_Y * _size.height, std::size_t(unlocked), _trophies.size());
    constexpr Size HINT{180, 70};
    _column->add(addText({(columnWidth - HINT.width) / 2, HINT_Y * _size.height, HINT.width, HINT.height},
                         clickInfoFont, gettext("_trophyPanel_clickForInfo")));
}

void TrophiesPanelComponent::choose(const Ref<AchievementModel>& trophy) {
    constexpr double TOP = 10, PICTURE = 0.36, TEXTS = 0.38;  // parts of the height
    const double progress = phoneOrTablet(0.61, 0.63);
    if (!trophy || _list->isScrolling()) return;
    _chosen = trophy;
    clearColumn();
    const double size = PICTURE * _size.height;
    addAward(*_column, *trophy, size)->setPosition({(columnWidth - size) / 2, TOP});
    addTexts(*_column, TEXTS * _size.height);
    addProgress(*trophy, progress * _size.height);
    addAwardBox(*trophy);
    sigChosen.dispatch(trophy);
}

void TrophiesPanelComponent::addProgress(const AchievementModel& trophy, double y) {
    constexpr double MARGIN = 24;
    const double width = columnWidth - 2 * MARGIN, goal = trophy.achievementGoal(),
                 reached = std::min(double(trophy.timesAchieved), goal);
    using Id = TextureId;
    const TiledSkin ground{.ids = {Id::SB_XP_BG_LEFT, Id::SB_XP_BG_MIDDLE}, .flipLeftToRight = true},
        onItsWay{.ids = {Id::SB_XP_FILL_LEFT, Id::SB_XP_FILL_MIDDLE}, .flipLeftToRight = true},
        won{.ids = {Id::POPUPS_BADGES_REACHED_LEFT, Id::POPUPS_BADGES_REACHED_MIDDLE},
            .flipLeftToRight = true};
    auto trough = _column->add(getPanel(ground, {width, 0}));
    trough->setPosition({MARGIN, y});
    auto fill = _column->add(make<Container>());
    fill->add(getPanel(trophy.isLocked() ? onItsWay : won, {width, 0}));
    fill->setClip(Rect{0, 0, goal > 0 ? width * reached / goal : width, trough->height()});
    fill->setPosition({MARGIN, y});
    _column->add(addText({MARGIN, y, width, trough->height()}, progressFont,
                         trophy.amountText(reached) + "/" + trophy.amountText(goal)));
}

void TrophiesPanelComponent::addAwardBox(const AchievementModel& trophy) {
    constexpr double MARGIN = 24, LABEL = 0.42, GAP = 10;
    const Rect box{MARGIN, _size.height - awardBoxHeight - MARGIN, columnWidth - 2 * MARGIN,
                   double(awardBoxHeight)};
    const TiledSkin awarded{
        .ids = {TextureId::POPUPS_BADGES_AWARDED_LEFT_001, TextureId::POPUPS_BADGES_AWARDED_MIDDLE_001, "",
                TextureId::POPUPS_BADGES_AWARDED_LEFT_002, TextureId::POPUPS_BADGES_AWARDED_MIDDLE_002},
        .flipLeftToRight = true,
        .flipTopToBottom = true};
    _column->add(getPanel(trophy.isLocked() ? darkBox() : awarded, {box.width, box.height}))
        ->setPosition({box.x, box.y});
    _column->add(addText({box.x, box.y, box.width, LABEL * box.height}, awardFont,
                         gettext(trophy.isLocked() ? "_trophyPanel_Award" : "_trophyPanel_Awarded")));
    auto coin = _column->add(getImage(TextureId::POPUP_GFX_YOUR_BONUS_COIN));
    coin->setScale(awardCoinsFont.size / coin->height());
    auto coins = _column->add(
        make<Text>(Size{0, 1.3 * awardCoinsFont.size}, awardCoinsFont, formatCoins(trophy.coins())));
    coins->setAutoSize(AutoSize::horizontal);
    row({coin.get(), coins.get()},
        {box.x, box.y + LABEL * box.height, box.width, (1 - LABEL) * 0.85 * box.height}, GAP);
}

}  // namespace kelo
