#include "slots/engine/debug/LayoutHelper.hpp"

#include "runtime/display/Button.hpp"
#include "runtime/display/Image.hpp"

namespace slots {

namespace {

bool isElement(const rt::Node& node) {
    return dynamic_cast<const rt::Image*>(&node) || dynamic_cast<const rt::Text*>(&node) ||
           dynamic_cast<const rt::Button*>(&node);
}

rt::Node* elementAt(const rt::Container& container, rt::Point at,
                    const SlotUILayoutHelper::Choice& isWanted) {
    if (container.clip() && !container.clip()->contains(at)) return nullptr;
    for (auto child = container.children().rbegin(); child != container.children().rend(); ++child) {
        rt::Node& node = **child;
        if (!node.visible() || node.matrix().determinant() == 0) continue;
        const rt::Point inside = node.matrix().inverted() * at;
        if (isElement(node) && isWanted(node) && node.localBounds().contains(inside)) return &node;
        auto inner = isElement(node) ? nullptr : dynamic_cast<rt::Container*>(&node);
        if (rt::Node* element = inner ? elementAt(*inner, inside, isWanted) : nullptr) return element;
    }
    return nullptr;
}

}  // namespace

void SlotUILayoutHelper::init() {
    _pointer = rt::make<Pointer>(*this);
    _pointer->sigPressed.add(this, &SlotUILayoutHelper::press);
    _pointer->sigDragged.add(this, &SlotUILayoutHelper::drag);
}

void SlotUILayoutHelper::press(rt::Point at) {
    _element = Ref<rt::Node>(elementAt(*parent(), matrix() * at, _isWanted));
    if (_element) sigMouseDown.dispatch(_element, _element->fromStage(toStage(at)));
}

void SlotUILayoutHelper::drag(rt::Point at) {
    if (_element && _element->onStage())
        sigMouseDragging.dispatch(_element, _element->fromStage(toStage(at)));
}

}  // namespace slots
