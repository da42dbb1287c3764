#pragma once
#include <map>
#include <variant>

#include "slots/toolkit/DisplayObjectFactory.hpp"

// How a component looks is a struct of pictures and values. Values stand in it; pictures come from the game's manifest,
// by the names that the constructor gives them:
//
//     struct PaytableSkin : AbstractSlotComponentSkin {
//         Textures pages;
//         ButtonSkin closeButton{};
//         double pageGap = 20;
//
//         PaytableSkin() { name({{"TexturesPages", &pages}, {"TextureCloseButton", &closeButton}}); }
//         bool isValidSkin() const override { return !pages.empty(); }
//     };
//
// A game derives from the engine's skins to set other values and to name more pictures. A skin whose values depend on
// the layout has a constructor that takes the game's `const SlotContext&`.

namespace slots {

struct SlotContext;

class AbstractSlotComponentSkin : public rt::Object {
public:
    template <class T>
    using BySymbol = std::map<std::string, T, std::less<>>;

    // In lists of lists and lists of buttons, what the manifest gives no index to stays empty.
    using Place =
        std::variant<rt::Texture*, Textures*, std::vector<Textures>*, BySymbol<rt::Texture>*,
                     BySymbol<Textures>*, ButtonSkin*, std::vector<ButtonSkin>*, Ref<TiledTextureAtlas>*>;
    struct Property {
        std::string_view name;
        Place place;
    };

    const std::vector<Property>& properties() const { return _properties; }
    virtual bool isValidSkin() const { return true; }  // it has what its component can't do without
    // Its pictures are there: values that the game has not set may follow from them, or from what the game is.
    virtual void complete(const SlotContext&) {}

    // Which of these properties, or of all, have no picture: "symbolTextures, blurredSymbolTextures".
    std::string missing(std::initializer_list<std::string_view> names = {}) const;
    // For parts that only some components need: fails and says which ones are missing.
    void require(std::initializer_list<std::string_view> names) const;

protected:
    void name(std::initializer_list<Property> properties) {
        _properties.insert(_properties.end(), properties);
    }

private:
    std::vector<Property> _properties;
};

}  // namespace slots
