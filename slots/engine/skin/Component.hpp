#pragma once
#include "runtime/core/Core.hpp"
#include "runtime/display/Tween.hpp"
#include "slots/engine/skin/AssetsPack.hpp"
#include "slots/engine/skin/Locale.hpp"
#include "slots/engine/SlotContext.hpp"

// A game's screen is a tree of components. The engine names its parts by interface; a game says which class plays each
// part, and what it wears:
//
//     parts.registerComponent<ISymbolsLayer, SymbolsLayer_canyonrush, SymbolsLayerSkin_canyonrush>();
//
// and whoever needs the part gets it ready for use:
//
//     Ref<ISymbolsLayer> reels = getComponentInstanceOf<ISymbolsLayer>();
//
// An interface has the NAME that the manifest has for it. It need not be a node: the component is. What a component
// hears and tells goes through its mediator, an rt::Mediator that holds it.

namespace slots {

class AbstractSlotComponent;

// Makes the components of one game. A skin is made with the first component that wears it and shared by all others.
class ViewComponentFactory : public rt::Object {
public:
    ViewComponentFactory(Ref<ICompatibleDisplayObjectFactory> displayObjectFactory, Ref<IOSAssetsPack> assets,
                         const SlotContext& slotContext);

    // The last registration of an interface counts.
    template <class Interface, class Component, class Skin = void>
    void registerComponent() {
        Part part{.make = [](ViewComponentFactory& parts, const Ref<AbstractSlotComponentSkin>& skin) {
            return Ref<AbstractSlotComponent>(rt::make<Component>(parts, skin));
        }};
        if constexpr (!std::is_void_v<Skin>) part.makeSkin = &makeSkin<Skin>;
        _parts.insert_or_assign(std::string(Interface::NAME), part);
    }

    template <class Interface>
    Ref<Interface> getComponentInstanceOf() {
        return make(Interface::NAME).template as<Interface>();
    }

    const Ref<ICompatibleDisplayObjectFactory> displayObjectFactory;
    const Ref<IOSAssetsPack> assets;
    const Ref<SlotGameLocale> locale;
    const SlotContext& slotContext;

private:
    struct Part {
        Ref<AbstractSlotComponent> (*make)(ViewComponentFactory&, const Ref<AbstractSlotComponentSkin>&);
        Ref<AbstractSlotComponentSkin> (*makeSkin)(const SlotContext&) = nullptr;
        Ref<AbstractSlotComponentSkin> skin = {};
    };

    template <class Skin>
    static Ref<AbstractSlotComponentSkin> makeSkin(const SlotContext& context) {
        if constexpr (std::is_constructible_v<Skin, const SlotContext&>)
            return rt::make<Skin>(context);
        else
            return rt::make<Skin>();
    }

    Ref<AbstractSlotComponent> make(std::string_view interface);

    std::map<std::string, Part, std::less<>> _parts;
};

// Base of all components: a container, whose init() makes what it contains.
class AbstractSlotComponent : public rt::Container {
public:
    AbstractSlotComponent(ViewComponentFactory& parts, Ref<AbstractSlotComponentSkin> skin)
        : slotContext(parts.slotContext), _parts(&parts), _skin(std::move(skin)) {}

protected:
    template <class Skin>
    const Skin& componentSkin() const {
        return dynamic_cast<const Skin&>(*_skin);
    }
    template <class Interface>
    Ref<Interface> getComponentInstanceOf() const {
        return _parts->getComponentInstanceOf<Interface>();
    }

    std::string getCopy(const std::string& key, const SlotGameLocale::Tokens& tokens = {}) const {
        return _parts->locale->getCopy(key, tokens);
    }

    // None when the skin has no picture for it.
    Ref<rt::Image> getImage(const rt::Texture& texture) const;
    Ref<rt::Button> getButton(const ButtonSkin& skin, bool autoSelected = false) const;
    Ref<rt::Clip> getMovieClip(const Textures& textures, double framesPerSecond) const {
        return displayObjectFactory().getInstanceOfMovieClip(textures, framesPerSecond);
    }
    Ref<Canvas> getCanvas(rt::Size size, bool isPersistent = false) const {
        return displayObjectFactory().getInstanceOfCanvas(size, isPersistent);
    }
    Ref<rt::Text> getTextField(rt::Size box, const rt::TextStyle& style, std::string_view text = {},
                               bool resizeText = false) const {
        return displayObjectFactory().getInstanceOfTextField(box, style, text, resizeText);
    }

    const SlotContext& slotContext;

private:
    ICompatibleDisplayObjectFactory& displayObjectFactory() const { return *_parts->displayObjectFactory; }

    const Ref<ViewComponentFactory> _parts;
    const Ref<AbstractSlotComponentSkin> _skin;
};

// The game's main view, which makes all others.
struct ISlotGameView {
    static constexpr std::string_view NAME = "ISlotGameView";
    virtual ~ISlotGameView() = default;
};

struct SlotGameViewSkin : AbstractSlotComponentSkin {
    rt::Rect slotsWindowSection;  // of the reels, in the main view
    rt::Texture TextureBackground, TextureForeground, TextureLogoImage;

    SlotGameViewSkin() {
        name({{"TextureBackground", &TextureBackground},
              {"TextureForeground", &TextureForeground},
              {"TextureLogoImage", &TextureLogoImage}});
    }
};

// "2,500" for whole amounts from 100 on when they may be `compact`, otherwise "2,500.00".
std::string getFormatedString(double amount, bool compact = false);

// Of gold, as the lobby writes what has been won.
rt::TextStyle goldenLetters(double size, std::string family = "LeagueSpartan-Black");

// A movement as games make them: it rests until it is played, and slows down towards its end.
Ref<rt::Tween> getTween(rt::Object& target, rt::Ms duration);

}  // namespace slots
