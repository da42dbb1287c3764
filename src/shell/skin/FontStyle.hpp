#pragma once
#include "runtime/display/Text.hpp"
#include "runtime/value/Value.hpp"

namespace kelo {

// A named text style of the skin: family, size, colour and alignment, and for lettering capitals, an outline and the
// colours of metal. It is given to texts as it is.
using FontStyle = rt::TextStyle;

// What is missing or no number where one belongs is logged with its place and gets a default.
FontStyle fontStyleOf(const rt::Value& definition, std::string_view place);
rt::Align alignOf(std::string_view text);  // by its word; others are left

namespace FontNames {
inline constexpr const char *ARIAL = "Arial", *DODEDOR_MEDIUM = "Dodedor-Rounded-KELO-Medium_emb",
                            *DODEDOR_BOLD = "Dodedor-Rounded-KELO-Bold_emb",
                            *DODEDOR_BLACK = "Dodedor-Rounded-KELO-Black_emb",
                            *FUTURAL_BOLD = "FuturaLT-Bold", *GOTHAM_RND_BOLD = "GothamRnd-Bold",
                            *GOTHAM_RND_BOOK = "GothamRnd-Book", *PROXIMA_NOVA_BOLD = "ProximaNova-Bold",
                            *PROXIMA_NOVA_REGULAR = "ProximaNova-Regular";
}  // namespace FontNames

}  // namespace kelo
