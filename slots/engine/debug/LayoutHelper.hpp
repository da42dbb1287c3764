#pragma once
#include "slots/toolkit/Pointer.hpp"

namespace slots {

using rt::Ref;

// For tools that arrange the screen of a running game. While it lies on a component, no touch reaches the game; instead
// each press tells on which picture, text or button it fell, those included that a player can't touch. A game may say
// which of them can be arranged.
class SlotUILayoutHelper final : public rt::Node {
public:
    using Choice = std::function<bool(const rt::Node&)>;
    explicit SlotUILayoutHelper(Choice isWanted = [](const rt::Node&) { return true; })
        : _isWanted(std::move(isWanted)) {}
    void init() override;
    rt::Node* hit(rt::Point) override { return this; }

    rt::Signal<Ref<rt::Node>, rt::Point> sigMouseDown, sigMouseDragging;  // the point lies in the element

private:
    void press(rt::Point at);
    void drag(rt::Point at);

    const Choice _isWanted;
    Ref<Pointer> _pointer;
    Ref<rt::Node> _element;  // that was last pressed
};

}  // namespace slots
