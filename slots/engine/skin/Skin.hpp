#pragma once
#include <map>
#include <variant>

#include "slots/toolkit/DisplayObjectFactory.hpp"

// A skin is a struct of the pictures and values that make up the look of a component. The values are set in the code.
// The pictures come from the game's manifest, which refers to them by the names given in the constructor:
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

    // In a list of lists or a list of buttons, an index that the manifest leaves out stays empty.
    using Place =
        std::variant<rt::Texture*, Textures*, std::vector<Textures>*, BySymbol<rt::Texture>*,
                     BySymbol<Textures>*, ButtonSkin*, std::vector<ButtonSkin>*, Ref<TiledTextureAtlas>*>;
    struct Property {
        std::string_view name;
        Place place;
    };

    const std::vector<Property>& properties() const { return _properties; }
    virtual bool isValidSkin() const { return true; }  // it has all that its component requires
    // Called once the pictures are there. Derives values that the game has not set from the pictures or the game's
    // context.
    virtual void complete(const SlotContext&) {}

    // The names of those properties that have no picture: "symbolTextures, blurredSymbolTextures". Looks only at the
    // given properties, if there are any.
    std::string missing(std::initializer_list<std::string_view> names = {}) const;
    // Fails if one of these properties has no picture. For pictures that only some components need.
    void require(std::initializer_list<std::string_view> names) const;

protected:
    void name(std::initializer_list<Property> properties) {
        _properties.insert(_properties.end(), properties);
    }

private:
    std::vector<Property> _properties;
};

}  // namespace slots
