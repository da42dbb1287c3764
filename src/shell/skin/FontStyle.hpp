#pragma once
#include "runtime/display/Text.hpp"
#include "runtime/value/Value.hpp"

namespace kelo {

// A named text style of the skin: family, size, colour and alignment. Decorative styles may also have capitals, an
// outline and a metallic look.
using FontStyle = rt::TextStyle;

// A value that is missing, or is no number where one is expected, gets a default and is logged with its place.
FontStyle fontStyleOf(const rt::Value& definition, std::string_view place);
rt::Align alignOf(std::string_view text);  // "center", "centre" or "right"; any other text means left

namespace FontNames {
inline constexpr const char *ARIAL = "Arial", *DODEDOR_MEDIUM = "Dodedor-Rounded-KELO-Medium_emb",
                            *DODEDOR_BOLD = "Dodedor-Rounded-KELO-Bold_emb",
                            *DODEDOR_BLACK = "Dodedor-Rounded-KELO-Black_emb",
                            *FUTURAL_BOLD = "FuturaLT-Bold", *GOTHAM_RND_BOLD = "GothamRnd-Bold",
                            *GOTHAM_RND_BOOK = "GothamRnd-Book", *PROXIMA_NOVA_BOLD = "ProximaNova-Bold",
                            *PROXIMA_NOVA_REGULAR = "ProximaNova-Regular";
}  // namespace FontNames

}  // namespace kelo
