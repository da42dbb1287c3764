#pragma once
#include "runtime/display/Button.hpp"
#include "runtime/display/Mask.hpp"
#include "slots/toolkit/Canvas.hpp"
#include "slots/toolkit/TiledPicture.hpp"

// A game's pictures, texts and buttons are nodes of the runtime. One factory, chosen when the game starts, makes them
// all, so that they behave alike. Games that were made for a display without GPU rely on a different behaviour, which
// CPU_RENDERING gives them: a canvas draws a bundle only when it is shown, texts shrink by whole points, and
// compressed pictures are refused.

namespace slots {

using ButtonSkin = rt::Button::Pictures;  // up, over, down, disabled, selected

enum class GameRenderingType { GFX_RENDERING, CPU_RENDERING };

class ICompatibleDisplayObjectFactory : public rt::Object {
public:
    virtual GameRenderingType getRenderType() const = 0;

    virtual Ref<rt::Container> getInstanceOfSprite() = 0;
    // For a sprite's setMask(). The shape needs a size.
    virtual Ref<rt::Mask> getInstanceOfMask(const Ref<rt::Node>& shape,
                                            rt::Mask::Shows shows = rt::Mask::Shows::opaque) = 0;
    virtual Ref<rt::Image> getInstanceOfImage(const rt::Texture& texture) = 0;
    // The clip is stopped on its first picture, and doesn't loop.
    virtual Ref<rt::Clip> getInstanceOfMovieClip(const Textures& textures, double framesPerSecond) = 0;
    virtual Ref<Canvas> getInstanceOfCanvas(rt::Size size, bool isPersistent) = 0;
    // With `autoSelected`, each click selects the button or deselects it.
    virtual Ref<rt::Button> getInstanceOfButton(const ButtonSkin& skin, bool autoSelected = false) = 0;
    // With `resizeText`, the letters shrink until the text fits its box.
    virtual Ref<rt::Text> getInstanceOfTextField(rt::Size box, const rt::TextStyle& style,
                                                 std::string_view text, bool resizeText) = 0;
};

Ref<ICompatibleDisplayObjectFactory> displayObjectFactoryOf(GameRenderingType type);

}  // namespace slots
