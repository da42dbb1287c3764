#pragma once
#include "runtime/core/Core.hpp"
#include "runtime/display/Tween.hpp"
#include "slots/engine/skin/AssetsPack.hpp"
#include "slots/engine/skin/Locale.hpp"
#include "slots/engine/SlotContext.hpp"

// A game's screen is a tree of components. Each kind of component is known by an interface or base class. A game
// registers the class that it wants to use for it, and the skin:
//
//     parts.registerComponent<ControlBar, TabletControlBar_canyonrush, ControlBarSkin_canyonrush>();
//
// Any component can then get an instance, ready for use:
//
//     Ref<ControlBar> bar = getComponentInstanceOf<ControlBar>();
//
// The NAME of an interface is the component's name in the manifest. The interface itself need not be a node; the
// component that implements it is one. A component itself doesn't send or receive notifications. Its mediator does,
// an rt::Mediator that holds the component.

namespace slots {

class AbstractSlotComponent;

// Creates the components of one game. Components that are registered for the same interface share one skin, which is
// made with the first of them.
class ViewComponentFactory : public rt::Object {
public:
    ViewComponentFactory(Ref<ICompatibleDisplayObjectFactory> displayObjectFactory, Ref<IOSAssetsPack> assets,
                         const SlotContext& slotContext);

    // A later registration of an interface replaces the earlier one.
    template <class Interface, class Component, class Skin = void>
    void registerComponent() {
        static_assert(std::is_base_of_v<Interface, Component>);
        Part part{.make = [](ViewComponentFactory& parts, const Ref<AbstractSlotComponentSkin>& skin) {
            return Ref<AbstractSlotComponent>(rt::make<Component>(parts, skin));
        }};
        if constexpr (!std::is_void_v<Skin>) part.makeSkin = &makeSkin<Skin>;
        _parts.insert_or_assign(std::string(Interface::NAME), part);
    }

    template <class Interface>
    Ref<Interface> getComponentInstanceOf() {
        if (auto component = make(Interface::NAME).template as<Interface>()) return component;
        rt::fail(0, "Two components have the same NAME: " + std::string(Interface::NAME));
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

// The base class of all components: a container whose init() creates its contents.
class AbstractSlotComponent : public rt::Container {
public:
    AbstractSlotComponent(ViewComponentFactory& parts, Ref<AbstractSlotComponentSkin> skin)
        : slotContext(parts.slotContext), _parts(&parts), _skin(std::move(skin)) {}

protected:
    template <class Skin>
    const Skin& componentSkin() const {
        if (const auto* skin = dynamic_cast<const Skin*>(_skin.get())) return *skin;
        rt::fail(0, rt::readableName(typeid(*this).name()) + " must be registered with a " +
                        rt::readableName(typeid(Skin).name()));
    }
    template <class Interface>
    Ref<Interface> getComponentInstanceOf() const {
        return _parts->getComponentInstanceOf<Interface>();
    }

    std::string getCopy(const std::string& key, const SlotGameLocale::Tokens& tokens = {}) const {
        return _parts->locale->getCopy(key, tokens);
    }

    // The first two return null if the skin has no picture.
    Ref<rt::Image> getImage(const rt::Texture& texture) const;
    Ref<rt::Button> getButton(const ButtonSkin& skin, bool autoSelected = false) const;
    // The picture behind the game, which is drawn wider than the game. Wide screens show more of it on both sides.
    Ref<rt::Image> getScene(const rt::Texture& texture) const;
    void spread(rt::Node& part) const;  // over the width of the screen, which may be wider than the game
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

// The game's main view, which creates all other components.
struct ISlotGameView {
    static constexpr std::string_view NAME = "ISlotGameView";
    virtual ~ISlotGameView() = default;
};

struct SlotGameViewSkin : AbstractSlotComponentSkin {
    rt::Rect slotsWindowSection;  // the area of the reels in the main view
    rt::Texture TextureBackground, TextureForeground, TextureLogoImage;

    SlotGameViewSkin() {
        name({{"TextureBackground", &TextureBackground},
              {"TextureForeground", &TextureForeground},
              {"TextureLogoImage", &TextureLogoImage}});
    }
};

// Writes an amount as "2,500.00". With `compact`, whole amounts from 100 on have no decimals: "2,500".
std::string getFormatedString(double amount, bool compact = false);
std::string shortAmount(double amount);  // with no more decimals than it needs: "12.5", "118,005"

// The golden letters in which the lobby also writes wins.
rt::TextStyle goldenLetters(double size, std::string family = "LeagueSpartan-Black");

// Lets a text of one line count up to a sum around its pivot, in this style or, if it would be wider than `width`,
// smaller. Its size and the place of its first digit don't depend on the digits that it shows; otherwise it would
// tremble, because a "1" is narrow.
rt::Tween& countUp(rt::Text& text, rt::TextStyle style, double sum, double width, rt::Ms time,
                   std::function<std::string(double)> format);

// A tween with the habits of games: it doesn't start before play() is called, and slows down towards its end.
Ref<rt::Tween> getTween(rt::Object& target, rt::Ms duration);

}  // namespace slots
