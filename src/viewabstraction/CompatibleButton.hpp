#pragma once
#include "runtime/display/Text.hpp"
#include "runtime/display/Touch.hpp"
#include "runtime/sound/Sound.hpp"
#include "viewabstraction/ButtonSkins.hpp"
#include "viewabstraction/TiledComponent.hpp"

namespace kelo {

// A button of any look. It shows a face for each state that has one, else the
// idle one, and by itself changes nothing but its look: what a tap does is its
// owner's affair.
class CompatibleButton : public rt::Container {
public:
    enum State { up, over, down, disabled, selected, STATES };
    using Faces = std::array<rt::Ref<rt::Node>, STATES>;

    // Pressed without a face for it, a button shrinks round its middle or sinks a
    // little.
    struct Feedback {
        double scaleWhenDown = 0.9, moveWhenDown = 0, alphaWhenDisabled = 0.5;
    };

    CompatibleButton(Faces faces, const Feedback& feedback);
    void init() override;

    rt::Signal<> sigClick;  // pressed and released on it; its look is back by then

    bool enabled() const { return _isEnabled; }
    void setEnabled(bool enabled);
    bool isSelected() const { return _isSelected; }
    void setSelected(bool selected);
    void setClickSound(rt::Ref<rt::Sound> sound) { _sound = std::move(sound); }

    void setText(std::string_view text, const rt::TextStyle& style);
    void setText(std::string_view text);
    std::string text() const { return _label ? _label->text() : ""; }
    rt::Text& label();  // made on first use, over the whole face
    void setIcon(rt::Ref<rt::Node> icon,
                 std::optional<double> gap = {});  // from the left; none: in the middle

    Feedback feedback;

private:
    void show(State state);
    void press();
    void release();
    void rest() { show(_isSelected ? selected : _isEnabled ? up : disabled); }

    const Faces _faces;
    const rt::Size _size;
    rt::Ref<rt::Container> _content;  // what moves under the finger
    rt::Ref<rt::PointerTracker> _tracker;
    rt::Ref<rt::Text> _label;
    rt::Ref<rt::Node> _icon;
    rt::Ref<rt::Sound> _sound;
    bool _isEnabled = true, _isSelected = false;
};

// Of pictures by their ids; only the first is needed.
struct ButtonTextures {
    std::string up, over = {}, down = {}, disabled = {}, selected = {};
};
rt::Ref<CompatibleButton> textureButton(const CompatibleAssetsManager& assets,
                                        const ButtonTextures& textures);

// Of any width.
rt::Ref<CompatibleButton> scalableButton(const CompatibleAssetsManager& assets, const ButtonSkins& skins,
                                         double width);

}  // namespace kelo
