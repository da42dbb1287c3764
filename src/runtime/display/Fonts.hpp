#pragma once
#include <set>
#include <string>
#include <vector>

#include "runtime/display/Font.hpp"
#include "runtime/file/Path.hpp"

namespace rt {

// The fonts of the app, by family. There is only one such object at a time, like the stage.
class Fonts {
public:
    Fonts();
    ~Fonts();
    Fonts(const Fonts&) = delete;

    void load(const Path& folder);  // the fonts that its families.json names
    void add(std::string family, Ref<Font> font);
    void remove(std::string_view family);  // an earlier font of this name is used again

    // An unknown family gives the default font. `bold` gives the bold font of the same typeface, if there is one.
    Ref<Font> find(std::string_view family, bool bold = false);
    Font& having(char32_t character, Font& font);  // `font`, or another one if it lacks the character

    // The pixels per point at which most texts are shown.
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
