#pragma once
#include "runtime/display/Touch.hpp"

namespace slots {

// Reports what a finger or the mouse does on a node. Positions are in the node's coordinates. While it is disabled,
// the node still receives its touches, but no signals are sent.
class Pointer final : public rt::Object {
public:
    explicit Pointer(rt::Node& node) : _node(node) {}
    void init() override { setEnabled(true); }

    rt::Signal<rt::Point> sigOver, sigPressed;
    rt::Signal<rt::Point> sigDragged;                       // moved while pressed
    rt::Signal<rt::Point> sigReleased, sigReleasedOutside;  // on the node, or after it has slid off
    rt::Signal<> sigReleasedAnywhere;                       // on the stage, wherever it was pressed
    rt::Signal<> sigOut;

    bool enabled() const { return bool(_tracker); }
    void setEnabled(bool enabled);

private:
    void hearStage(rt::TouchEvent& event);

    rt::Node& _node;
    rt::Ref<rt::PointerTracker> _tracker;  // null while disabled
    rt::Id _stage = 0;
    bool _isPressed = false;
};

}  // namespace slots
