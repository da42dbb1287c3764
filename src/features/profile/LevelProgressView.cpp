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
    _panel = add(getPanel(strip(TextureId::SB_XP_TOTAL_LEFT, TextureId::SB_XP_TOTAL_MIDDLE), {}));
    _text = add(make<Text>(Size{0, 0.6 * _panel->height()}, font));
    _text->setY(0.48 * _panel->height() - _text->height() / 2);
}

void TotalXPComponent::setWidth(double width) {
    _panel->setWidth(width);
    _text->setWidth(width);
}

// ---- The bar

SKINNABLE(ExtendedLevelProgressView, Skinned,
          "com.kelo.mobile.slots.nox.view.profile::ExtendedLevelProgressView", extraPadding,
          progressBarFillOffsetX, levelLabelOffsetX, tfOffsetY, glowOffset, levelFont, starOffset);

void ExtendedLevelProgressView::init() {
    applyComponentSkin(*this);
    addBar();
    addBadge();
    _totalXp = add(make<TotalXPComponent>(_assets));
    _totalXp->setPosition({2, 2});
    _totalXp->setVisible(false);
    _totalXp->setAlpha(0);
    layOut(_width, 1);

    onTap(*this, this, &ExtendedLevelProgressView::toggleTotalXp);
}

void ExtendedLevelProgressView::addBar() {
    _background = add(getPanel(strip(TextureId::SB_XP_BG_LEFT, TextureId::SB_XP_BG_MIDDLE), {}));
    _inside = add(make<Container>());  // clips the fill and its lights to the bar
    _fill = _inside->add(getPanel(strip(TextureId::SB_XP_FILL_LEFT, TextureId::SB_XP_FILL_MIDDLE), {}));
    _bar.height = _fill->height();
    _inside->setX(progressBarFillOffsetX);
    centreY(*_inside, _background->bounds());
    _glow = _inside->add(getPanel(strip(TextureId::SB_XP_HL_FILL_LEFT, TextureId::SB_XP_HL_FILL_MIDDLE), {}));
    _glow->setX(glowOffset / 2. - progressBarFillOffsetX);
    centreY(*_glow, _fill->bounds());
    _glow->setAlpha(0);
    _shine = _inside->add(getImage(TextureId::SB_XP_HL_SHINE));
    centreY(*_shine, _fill->bounds());
    _shine->setAlpha(0);
    _sparkles = add(make<SparkleField>(_assets, Size{_shine->width(), _shine->height()}));
    centreY(*_sparkles, _background->bounds());
}

void ExtendedLevelProgressView::addBadge() {
    // LINE is the line height, relative to the font size.
    constexpr double GAP = 2, MARGIN = 6, LINE = 1.2;
    const TiledSkin skin{
        .ids = {TextureId::SB_LEVEL_BG_LEFT, TextureId::SB_LEVEL_BG_MIDDLE, TextureId::SB_LEVEL_BG_RIGHT}};
    _badge = add(make<Container>());
    auto panel = _badge->add(getPanel(skin, {double(extraPadding), 0}));
    centreY(*panel, _background->bounds());
    _star = _badge->add(getImage(TextureId::SB_LEVEL_STAR));
    _star->setPosition(panel->position() + starOffset);
    FontStyle style = levelFont;
    style.align = Align::left;
    _level = _badge->add(make<Text>(Size{0, LINE * style.size}, style));
    _level->setAutoScale(true);
    const double middle = panel->height() / 2;  // the text stays centred here when it is scaled
    _level->setPivot({0, middle - tfOffsetY});
    _level->setPosition({_star->bounds().right() + GAP, panel->y() + middle});
    _roomOfLevel = extraPadding - MARGIN - _level->x();
}

void ExtendedLevelProgressView::layOut(double width, double textScale) {
    _width = width;
    const double bar = width - extraPadding - levelLabelOffsetX;
    _background->setWidth(bar);
    _bar.width = bar - 2 * progressBarFillOffsetX;
    _fill->setWidth(_bar.width);
    _glow->setWidth(bar - glowOffset);
    _inside->setClip(Rect{0, 0, _bar.width, _bar.height});
    _totalXp->setWidth(bar - 4);
    _badge->setX(bar + levelLabelOffsetX);
    _level->setScale(textScale);
    _level->setWidth(_roomOfLevel);
    fillTo(_ratio);
    _sparkles->setX(placeOfSparkles(_ratio));
}

Rect ExtendedLevelProgressView::localBounds() const {
    return {0, 0, _width, _background->height()};
}

Point ExtendedLevelProgressView::starPosition() const {
    return _star->toStage({});
}

// ---- Animations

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
    bool isFull = progress.hasReachedLevelCap() || !progress.isValid();
    double ratio = isFull ? 1 : std::clamp((progress.currentXp - first) / (next - first), 0., 1.);
    _shine->setVisible(!isFull);
    _sparkles->setVisible(!isFull);
    if (animate && !isFull) {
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

// When a new level begins, the bar shrinks without overshooting. Otherwise it would look empty for a moment, and the
// sparkles would leave it.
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
