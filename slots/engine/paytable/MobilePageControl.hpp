#pragma once
#include "runtime/display/Touch.hpp"
#include "runtime/loop/Loop.hpp"

namespace slots {

using rt::Ref;

// Lets a finger turn pages that lie side by side in a strip. A quick flick or half a page's way turns one page, anything
// less springs back.
class MobilePageControl : public rt::Object {
public:
    MobilePageControl(rt::Node& parent, rt::Node& strip, int pages, double pageWidth);
    void init() override;

    void turn(int direction);   // 1: to the next page; behind the last there is nothing
    void resetPages();          // to the first, at once
    void handleMouseRelease();  // also ends a drag that nobody will release

private:
    void handleMouseDown(rt::Point at);
    void handleMouseMove(rt::Point at);
    void glide(rt::Ms duration);
    bool canFadeToAnotherPage() const;
    double restingPlace() const { return -_pageWidth * _currentPageIndex; }

    rt::Node& _strip;
    const int _pages;
    const double _pageWidth;
    const Ref<rt::PointerTracker> _tracker;

    int _currentPageIndex = 0;
    bool _isDragging = false, _isTurning = false;
    double _touchX = 0, _touchXOffset = 0;
    int _direction = 0;  // of the latest move; 1: to the next page
    rt::Ms _swipeStartTime{};
};

}  // namespace slots
