#pragma once
#include "runtime/display/Touch.hpp"

namespace slots {

// A finger or the mouse on a node, with the position in the node's space. It can be switched off: the node still takes
// its touches then, but nobody here hears of them.
class Pointer final : public rt::Object {
public:
    explicit Pointer(rt::Node& node) : _node(node) {}
    void init() override { setEnabled(true); }

    rt::Signal<rt::Point> sigOver, sigPressed;
    rt::Signal<rt::Point> sigDragged;                       // it moves while it presses
    rt::Signal<rt::Point> sigReleased, sigReleasedOutside;  // on the node, or after it has slid off
    rt::Signal<> sigReleasedAnywhere;                       // on the stage, wherever it was pressed
    rt::Signal<> sigOut;

    bool enabled() const { return bool(_tracker); }
    void setEnabled(bool enabled);

private:
    void hearStage(rt::TouchEvent& event);

    rt::Node& _node;
    rt::Ref<rt::PointerTracker> _tracker;  // while it is on
    rt::Id _stage = 0;
    bool _isPressed = false;
};

}  // namespace slots
