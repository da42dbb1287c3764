#pragma once
#include "slots/toolkit/Pointer.hpp"

namespace slots {

using rt::Ref;

// For tools that edit the layout of a running game. It is added on top of a component and catches all touches. Its
// signals report the picture, text or button under the pointer, even one that a player can't touch. A game can
// exclude some of them.
class SlotUILayoutHelper final : public rt::Node {
public:
    using Choice = std::function<bool(const rt::Node&)>;
    explicit SlotUILayoutHelper(Choice isWanted = [](const rt::Node&) { return true; })
        : _isWanted(std::move(isWanted)) {}
    void init() override;
    rt::Node* hit(rt::Point) override { return this; }

    // The point is in the element's coordinates.
    rt::Signal<Ref<rt::Node>, rt::Point> sigMouseDown, sigMouseDragging;

private:
    void press(rt::Point at);
    void drag(rt::Point at);

    const Choice _isWanted;
    Ref<Pointer> _pointer;
    Ref<rt::Node> _element;  // the element that was last pressed
};

}  // namespace slots
