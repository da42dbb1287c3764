#include "slots/engine/paytable/MobilePageControl.hpp"

#include "slots/engine/skin/Component.hpp"

namespace slots {

static constexpr rt::Ms SWIPE_ANIMATION_DELAY = 400_ms, RESET_ANIMATION_DELAY = 200_ms;

MobilePageControl::MobilePageControl(rt::Node& parent, rt::Node& strip, int pages, double pageWidth)
    : _strip(strip), _pages(pages), _pageWidth(pageWidth), _tracker(rt::make<rt::PointerTracker>(parent)) {}

void MobilePageControl::init() {
    _tracker->sigPressed.add(this, &MobilePageControl::handleMouseDown);
    _tracker->sigMoved.add(this, &MobilePageControl::handleMouseMove);
    _tracker->sigReleased.add(this, &MobilePageControl::handleMouseRelease);
    _tracker->sigReleasedOutside.add(this, &MobilePageControl::handleMouseRelease);
}

void MobilePageControl::handleMouseDown(rt::Point at) {
    if (_isTurning) return;
    _isDragging = true;
    _direction = 0;
    _touchX = at.x;
    _touchXOffset = restingPlace() - at.x;
    _swipeStartTime = rt::loop().runMs();
}

void MobilePageControl::handleMouseMove(rt::Point at) {
    if (!_isDragging) return;
    const double way = std::exchange(_touchX, at.x) - at.x;
    _direction = way > 0 ? 1 : way < 0 ? -1 : 0;
    _strip.setX(std::clamp(at.x + _touchXOffset, -_pageWidth * (_pages - 1), 0.));
}

void MobilePageControl::handleMouseRelease() {
    if (!std::exchange(_isDragging, false)) return;
    canFadeToAnotherPage() ? turn(_direction) : glide(RESET_ANIMATION_DELAY);
}

void MobilePageControl::turn(int direction) {
    const int page = std::clamp(_currentPageIndex + direction, 0, _pages - 1);
    const bool isOther = std::exchange(_currentPageIndex, page) != page;
    glide(isOther ? SWIPE_ANIMATION_DELAY : RESET_ANIMATION_DELAY);
}

void MobilePageControl::glide(rt::Ms duration) {
    _isTurning = true;
    auto tween = getTween(_strip, duration);
    tween->to(rt::Prop::x, restingPlace());
    tween->sigDone.add(this, [this] { _isTurning = false; });
    tween->play();
}

void MobilePageControl::resetPages() {
    rt::Tween::endAll(_strip);
    _isTurning = _isDragging = false;
    _currentPageIndex = 0;
    _strip.setX(0);
}

bool MobilePageControl::canFadeToAnotherPage() const {
    constexpr rt::Ms FAST_SWIPE_MIN_DURATION = 50_ms, FAST_SWIPE_MAX_DURATION = 300_ms;
    const rt::Ms duration = rt::loop().runMs() - _swipeStartTime;
    const double part = std::abs(_strip.x() - restingPlace()) / _pageWidth;
    return part >= 0.5 ||
           (part >= 0.05 && duration > FAST_SWIPE_MIN_DURATION && duration < FAST_SWIPE_MAX_DURATION);
}

}  // namespace slots
