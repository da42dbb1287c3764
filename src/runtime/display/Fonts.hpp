#pragma once
#include <set>
#include <string>
#include <vector>

#include "runtime/display/Font.hpp"
#include "runtime/file/Path.hpp"

namespace rt {

// The fonts of the app by family. One at a time, like the stage.
class Fonts {
public:
    Fonts();
    ~Fonts();
    Fonts(const Fonts&) = delete;

    void load(const Path& folder);  // what its families.json names
    void add(std::string family, Ref<Font> font);
    void remove(std::string_view family);  // a font that had the name before is found again

    // An unknown family gets the default's font, a bold style the bold one of the same typeface, if there is any.
    Ref<Font> find(std::string_view family, bool bold = false);
    Font& having(char32_t character, Font& font);  // another font when this one lacks the character

    // Pixels a point, as most texts will be shown.
    void setScale(double scale) { _scale = scale; }
    double scale() const { return _scale; }

private:
    struct Family {
        std::string name;
        Ref<Font> font;
    };
    Ref<Font> named(std::string_view family);

    std::vector<Family> _families;
    Ref<Font> _none, _fallback;
    std::set<std::string, std::less<>> _unknown;
    double _scale = 1;
};

Fonts& fonts();

}  // namespace rt
