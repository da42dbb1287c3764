#pragma once
#include <array>
#include <optional>
#include <string>

#include "runtime/display/Text.hpp"

// How buttons look, as plain data. It comes from the skin files or from a view.

namespace kelo {

// The textures of a button in three parts, each by state: up, over, down, disabled, selected. An empty id is a state
// without a picture of its own.
struct ButtonSkins {
    using Ids = std::array<std::string, 5>;
    Ids leftSkinIDs, centreSkinIDs, rightSkinIDs;
    bool flipLeftToRight = true;                // the right end is the left part mirrored
    std::optional<std::uint32_t> outline = {};  // colour of the outline of the label's letters
};

struct ButtonStyle {
    ButtonSkins skins;
    std::optional<rt::TextStyle> font;
    int totalWidth = 100;
};

}  // namespace kelo
