#pragma once
#include <memory>

#include "model/app/Brand.hpp"
#include "shell/skin/FontStyle.hpp"
#include "shell/widgets/ButtonSkins.hpp"

namespace kelo {

// The skin of this run's brand: its id, properties, text styles and button skins, as the skin files give them. It is
// filled at the start, before any view is built. A failed lookup throws an error that names the file and the key.
class SkinMap {
public:
    SkinMap() = delete;

    static void setFontStylesData(rt::Value fonts) { s_fonts = std::move(fonts); }
    static void setButtonStylesData(rt::Value buttons) { s_buttons = std::move(buttons); }
    static void setSkinData(const rt::Value& skin);

    static const std::string& id() { return s_id; }
    static SkinType skinType() { return currentBrand; }  // NOX for an unknown id
    static rt::Value getValue(std::string_view path);    // a property, such as "colours.vip"

    static FontStyle getFontStyle(std::string_view name);
    static ButtonSkins getButtonSkin(std::string_view name);
    // Nothing in the app calls this yet. It is for a skin that gives a pop-up fonts of its own.
    static FontStyle getSpecificOverlayFontProperties(std::string_view overlay, std::string_view key);

private:
    static inline rt::Value s_fonts, s_buttons, s_skin;
    static inline std::string s_id;
};

}  // namespace kelo
