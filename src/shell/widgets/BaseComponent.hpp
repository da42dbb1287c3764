#pragma once
#include "runtime/display/Button.hpp"
#include "runtime/display/CheckBox.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/display/Layout.hpp"
#include "runtime/display/Text.hpp"
#include "shell/widgets/ButtonSkins.hpp"
#include "shell/widgets/TiledComponent.hpp"

// The lobby's view toolkit. A view is a BaseComponent, a container whose init() adds its parts:
//
//     class RateUsView final : public BaseComponent {
//     public:
//         using BaseComponent::BaseComponent;
//         void init() override {
//             add(getPanel({.ids = {Id::PANEL_END, Id::PANEL_MIDDLE}, .flipLeftToRight = true}, {420, 0}));
//             add(getImage(Id::STAR))->setPosition({20, 12});
//             add(getTextField({300, 40}, titleFont, title))->setPosition({100, 20});
//             auto button = add(getScalableButton(buttonStyle, gettext("_ok")));
//             button->setPosition({120, 80});
//             button->sigClick.add(this, [this] { sigRated.dispatch(); });
//         }
//         rt::Signal<> sigRated;
//     };
//     root.add(make<RateUsView>(assets));
//
// Parts are nodes of the display engine, so everything that these can do is at hand: position, scale, alpha, clips,
// masks, tweens. Each get...() makes a part, add() shows it and hands it back; a view keeps a Ref only to what it
// changes later. Closing a part, or the view, takes it off the screen and ends its listeners and tweens.
//
//   Pictures    getImage(), getMovieclip(); by their ids in texture_ids.hpp
//   Panels      getPanel(): of any size, from up to nine pictures
//   Texts       addText() into an area, getTextField(); animateNumbericText() lets one count
//   Buttons     getButton() of whole pictures, getScalableButton() of any width; setText() and setIcon() on both.
//               Listen to sigClick
//   Ticks       getCheckBox(); listen to sigToggled
//   Taps        onTap() on any other part
//   Places      centre() in an area, row() side by side
//   Controls    Toggles.hpp: toggles and tab bars; screen/CommonControls.hpp: switches and the brand's common buttons
//   Rewards     RewardAnimations.hpp: coins that fly to the balance, bursts of icons, sparkles
//
// Fonts, colours, sizes and offsets are data: a view that has a skin also derives from Skinned (skin/ComponentSkins.hpp)
// and hands its fields to the functions above.

namespace rt {
class Tween;
}

namespace kelo {

using CompatibleButton = rt::Button;

// The ids of a button's textures, one for each state. Only `up` is required.
struct ButtonTextures {
    std::string up, over = {}, down = {}, disabled = {}, selected = {};
};

// Makes the parts of views. Views inherit it; other code creates one: CompatibleDisplayFactory(assets).getImage(...)
class CompatibleDisplayFactory {
public:
    explicit CompatibleDisplayFactory(const CompatibleAssetsManager& assets) : _assets(assets) {}

    rt::Ref<rt::Image> getImage(std::string_view id, std::uint32_t tint = 0xFFFFFF) const;
    // Plays in a loop.
    rt::Ref<rt::Clip> getMovieclip(std::string_view prefix, double framesPerSecond) const;
    // With a height of 0, the panel is as high as its pictures.
    rt::Ref<TiledComponent> getPanel(const TiledSkin& skin, rt::Size size) const;
    // The text begins at the top of its box.
    rt::Ref<rt::Text> getTextField(rt::Size box, const rt::TextStyle& style,
                                   std::string_view text = {}) const;
    rt::Ref<CompatibleButton> getButton(const ButtonTextures& textures) const;
    rt::Ref<CompatibleButton> getScalableButton(const ButtonStyle& style, std::string_view text = {}) const;
    rt::Ref<rt::CheckBox> getCheckBox(std::string_view off, std::string_view on, bool isOn = false) const;

protected:
    const CompatibleAssetsManager& _assets;
};

class BaseComponent : public rt::Container, protected CompatibleDisplayFactory {
public:
    explicit BaseComponent(const CompatibleAssetsManager& assets) : CompatibleDisplayFactory(assets) {}

protected:
    // Adds a text that shrinks to fit the area. Taps go through it.
    rt::Ref<rt::Text> addText(const rt::Rect& area, const rt::TextStyle& style, std::string_view text);
};

// The least size of what can be tapped: 44 points of the device, in the units of the layout.
rt::Size leastTouch();

// Calls a member function or closure of the owner when the part is tapped, as long as both live.
template <class T, class F>
void onTap(rt::Node& part, T* owner, F function) {
    part.setTouchSize(leastTouch());
    auto tracker = rt::make<rt::PointerTracker>(part);
    tracker->sigReleased.add(owner, std::move(function));
    part.sigTouch.add(&part, [tracker] {});  // keeps the tracker as long as the part lives
}

// Lets a text count in whole numbers from one to another. An earlier count of this text ends. The returned tween tells
// of the start and the end.
rt::Tween& animateNumbericText(rt::Text& text, double from, double to, rt::Ms duration = 1_s);

}  // namespace kelo
