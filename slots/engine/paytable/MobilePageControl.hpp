#pragma once
#include "runtime/display/Touch.hpp"
#include "runtime/loop/Loop.hpp"

namespace slots {

using rt::Ref;

// Lets a finger turn pages that lie side by side in a strip. A quick flick, or a drag over half a page, turns one
// page. After anything less the page springs back.
class MobilePageControl : public rt::Object {
public:
    MobilePageControl(rt::Node& parent, rt::Node& strip, int pages, double pageWidth);
    void init() override;

    void turn(int direction);   // 1: next page, -1: previous page; stops at both ends
    void resetPages();          // to the first page, without animation
    void handleMouseRelease();  // also called when the paytable closes during a drag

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
    int _direction = 0;  // of the latest movement; 1: towards the next page
    rt::Ms _swipeStartTime{};
};

}  // namespace slots
