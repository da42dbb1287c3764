#pragma once
#include "runtime/display/Button.hpp"
#include "slots/toolkit/Canvas.hpp"

// A game's pictures, texts and buttons are the runtime's nodes. They come from one factory, chosen when the game starts,
// so that all of them keep to the same habits. Games that were made for a display without GPU count on some others:
// with CPU_RENDERING canvases wait with a bundle until they are shown, and texts shrink by whole points.

namespace slots {

using Textures = std::vector<rt::Texture>;
using ButtonSkin = rt::Button::Pictures;  // up, over, down, disabled, selected

enum class GameRenderingType { GFX_RENDERING, CPU_RENDERING };

class ICompatibleDisplayObjectFactory : public rt::Object {
public:
    virtual GameRenderingType getRenderType() const = 0;

    virtual Ref<rt::Container> getInstanceOfSprite() = 0;
    virtual Ref<rt::Image> getInstanceOfImage(const rt::Texture& texture) = 0;
    // On its first picture, at rest and without a loop.
    virtual Ref<rt::Clip> getInstanceOfMovieClip(const Textures& textures, int framesPerSecond) = 0;
    virtual Ref<Canvas> getInstanceOfCanvas(rt::Size size, bool isPersistent) = 0;
    virtual Ref<rt::Button> getInstanceOfButton(const ButtonSkin& skin) = 0;
    // With `resizeText` letters shrink until the text fits its box.
    virtual Ref<rt::Text> getInstanceOfTextField(rt::Size box, const rt::TextStyle& style,
                                                 std::string_view text, bool resizeText) = 0;
};

Ref<ICompatibleDisplayObjectFactory> displayObjectFactoryOf(GameRenderingType type);

}  // namespace slots
