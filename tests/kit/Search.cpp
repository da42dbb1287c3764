#include "kit/Search.hpp"

#include "runtime/display/Text.hpp"

namespace kit {

using namespace rt;

// Whether the text ends within its box. What doesn't fit is never drawn, so the player can't read it.
static bool isWhole(const Text& text) {
    int end = 0;
    for (char byte : text.text()) end += (byte & 0xC0) != 0x80;  // counts the characters
    return text.penBefore(end).x <= text.localBounds().right() + 1;
}

Node* find(Node& within, std::string_view nameOrText) {
    if (!within.visible() || within.alpha() == 0) return nullptr;
    if (auto* container = dynamic_cast<Container*>(&within))
        for (std::size_t i = container->children().size(); i-- > 0;)
            if (Node* found = find(container->childAt(i), nameOrText)) return found;
    auto* text = dynamic_cast<Text*>(&within);
    return within.name == nameOrText || (text && text->text() == nameOrText && isWhole(*text)) ? &within
                                                                                               : nullptr;
}

Point middleOf(const Node& node) {
    Rect area = node.localBounds();
    return node.toStage({area.x + area.width / 2, area.y + area.height / 2});
}

}  // namespace kit
