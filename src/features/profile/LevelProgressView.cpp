#include "features/profile/LevelProgressView.hpp"

#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/utils/Numbers.hpp"
#include "runtime/display/Tween.hpp"
#include "shell/skin/Skinnable.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

namespace {

constexpr Ms DEFAULT_TWEEN_TIME = 0.8_s, FLASH = 0.24_s;

TiledSkin strip(const char* end, const char* middle) {
    return {.ids = {end, middle}, .flipLeftToRight = true};
}

void flash(Node& node) {
    tween(node, FLASH).from(Prop::alpha, 0).to(Prop::alpha, 1).repeat(1).yoyo();
}

}  // namespace

// ---- The panel

SKINNABLE(TotalXPComponent, Skinned, "com.kelo.mobile.slots.nox.view.profile::TotalXPComponent", font);

void TotalXPComponent::init() {
    applyComponentSkin(*this);
    auto panel =
        add(getPanel(strip(TextureId::SB_XP_TOTAL_LEFT, TextureId::SB_XP_TOTAL_MIDDLE), {_width, 0}));
    _text = add(make<Text>(Size{panel->width(), 0.6 * panel->height()}, font));
    _text->setY(0.48 * panel->height() - _text->height() / 2);
}

// ---- The bar

SKINNABLE(ExtendedLevelProgressView, Skinned,
          "com.kelo.mobile.slots.nox.view.profile::ExtendedLevelProgressView", extraPadding,
          progressBarFillOffsetX, levelLabelOffsetX, tfOffsetY, glowOffset, levelFont, starOffset);

void ExtendedLevelProgressView::init() {
    applyComponentSkin(*this);
    TiledSkin skin{
        .ids = {TextureId::SB_LEVEL_BG_LEFT, TextureId::SB_LEVEL_BG_MIDDLE, TextureId::SB_LEVEL_BG_RIGHT}};
    auto badge = add(getPanel(skin, {double(extraPadding), 0}));
    addBar(_width - badge->width() - levelLabelOffsetX);
    badge->setX(_background->width() + levelLabelOffsetX);
    centreY(*badge, _background->bounds());
    addBadge(*badge);

    _totalXp = add(make<TotalXPComponent>(_assets, _background->width() - 4));
    _totalXp->setPosition({2, 2});
    _totalXp->setVisible(false);
    _totalXp->setAlpha(0);

    onTap(*this, this, &ExtendedLevelProgressView::toggleTotalXp);
}

void ExtendedLevelProgressView::addBar(double width) {
    _background = add(getPanel(strip(TextureId::SB_XP_BG_LEFT, TextureId::SB_XP_BG_MIDDLE), {width, 0}));
    auto inside = add(make<Container>());  // what shines does so within the bar
    _fill = inside->add(getPanel(strip(TextureId::SB_XP_FILL_LEFT, TextureId::SB_XP_FILL_MIDDLE),
                                 {width - 2 * progressBarFillOffsetX, 0}));
    _bar = {_fill->width(), _fill->height()};
    inside->setX(progressBarFillOffsetX);
    centreY(*inside, _background->bounds());
    inside->setClip(Rect{0, 0, _bar.width, _bar.height});
    _glow = inside->add(getPanel(strip(TextureId::SB_XP_HL_FILL_LEFT, TextureId::SB_XP_HL_FILL_MIDDLE),
                                 {width - glowOffset, 0}));
    centre(*_glow, _fill->bounds());
    _glow->setAlpha(0);
    _shine = inside->add(getImage(TextureId::SB_XP_HL_SHINE));
    centreY(*_shine, _fill->bounds());
    _shine->setAlpha(0);
    _sparkles = add(make<SparkleField>(_assets, Size{_shine->width(), _shine->height()}));
    centreY(*_sparkles, _background->bounds());
    fillTo(0);
}

void ExtendedLevelProgressView::addBadge(const Node& badge) {
    constexpr double HEIGHT = 36, GAP = 2, MARGIN = 6;
    auto star = add(getImage(TextureId::SB_LEVEL_STAR));
    star->setPosition(badge.position() + starOffset);
    FontStyle style = levelFont;
    style.align = Align::left;
    const double left = star->x() + star->width() + GAP;
    _level = add(getTextField({badge.x() + badge.width() - MARGIN - left, HEIGHT}, style));
    _level->setAutoScale(true);
    _level->setPosition({left, badge.y() + tfOffsetY});
}

Rect ExtendedLevelProgressView::localBounds() const {
    return {0, 0, double(_width), _background->height()};
}

// ---- Its movements

void ExtendedLevelProgressView::fillTo(double ratio) {
    _ratio = ratio;
    Rect shown{0, 0, _bar.width * ratio, _bar.height};
    _fill->setClip(shown);
    _glow->setClip(shown);
    _shine->setX(shown.width - _shine->width());
}

double ExtendedLevelProgressView::placeOfSparkles(double ratio) const {
    return std::max(_bar.width * ratio - _sparkles->width(), 0.);
}

void ExtendedLevelProgressView::update(const PlayerLevelProgressModel& progress, bool animate) {
    double first = progress.xpRequiredForCurrentLevel, next = progress.xpRequiredForNextLevel;
    bool isTop = progress.hasReachedLevelCap();
    double ratio = isTop ? 1 : std::clamp((progress.currentXp - first) / (next - first), 0., 1.);
    _shine->setVisible(!isTop);
    _sparkles->setVisible(!isTop);
    if (animate && !isTop) {
        moveTo(ratio);
        if (progress.currentXp > _lastXp) starBurst(ratio);
    } else {
        Tween::endAll(*this);
        fillTo(ratio);
        _sparkles->setX(placeOfSparkles(ratio));
    }
    _lastXp = progress.currentXp;
    _level->setText(std::to_string(progress.currentLevel));
    _totalXp->updateXP(formatNumber(_lastXp) + " XP");
}

// Down to a new level's start nothing swings: the bar would look empty for a while, and sparkles leave it.
Ease ExtendedLevelProgressView::swing(double ratio, Ease ease) const {
    return ratio < _ratio ? ease::cubicOut : ease;
}

void ExtendedLevelProgressView::moveTo(double ratio) {
    tween(*this, DEFAULT_TWEEN_TIME)
        .value("ratio", _ratio, ratio, this, &ExtendedLevelProgressView::fillTo)
        .ease(swing(ratio, ease::backOut));
    flash(*_glow);
    flash(*_shine);
}

void ExtendedLevelProgressView::starBurst(double ratio) {
    _sparkles->startAnimation();
    tween(*_sparkles, DEFAULT_TWEEN_TIME)
        .to(Prop::x, placeOfSparkles(ratio))
        .ease(swing(ratio, ease::elasticOut(0.5, 0.5_s)));
}

void ExtendedLevelProgressView::stopAnimation() {
    _sparkles->removeAll();
    Tween::endAll(*_shine);
    _shine->setAlpha(0);
}

// ---- The total XP

void ExtendedLevelProgressView::toggleTotalXp() {
    if (_totalXp->visible()) return hideTotalXp();
    fade(*_totalXp, 1, 0.15_s);
    _closing = loop().after(this, 3_s, &ExtendedLevelProgressView::hideTotalXp);
}

void ExtendedLevelProgressView::hideTotalXp() {
    end(std::exchange(_closing, 0));
    fade(*_totalXp, 0, 0.15_s);
}

// ---- Its mediator

LevelProgressViewMediator::LevelProgressViewMediator(Ref<ExtendedLevelProgressView> view)
    : Mediator("LevelProgressViewMediator"), _view(std::move(view)) {
    on(NotesGameState::LEVEL_PROGRESS_UPDATED, &LevelProgressViewMediator::update);
    on(NotesSlots::DISPOSE_ACTIVE_SLOT, &LevelProgressViewMediator::stopAnimation);
}

void LevelProgressViewMediator::update(const PlayerLevelProgressModel& progress) {
    _view->update(progress, std::exchange(_isShown, true));
}

}  // namespace kelo
