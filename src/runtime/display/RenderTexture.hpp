#pragma once
#include <optional>

#include "runtime/display/Renderer.hpp"

namespace rt {

class Node;

// A picture that code draws into. It is transparent at first. Each call of draw() is a pass of its own; pass() makes
// one pass of everything that its block draws.
class RenderTexture : public TextureData {
public:
    enum class Keeps { everything, lastPass };  // lastPass: each pass clears the picture first

    explicit RenderTexture(Size points, double scale = 1, Keeps keeps = Keeps::everything);
    Texture texture() { return Texture(Ref<TextureData>(this), _scale); }

    struct Stamp {
        double alpha = 1;
        Blend blend = Blend::normal;
        std::optional<Matrix> matrix = {};  // instead of the node's own
    };
    void draw(Node& node, const Stamp& stamp);
    void draw(Node& node) { draw(node, {}); }
    void draw(const Texture& texture, Point position, double alpha = 1);
    void clear();
    void pass(const std::function<void()>& block);

    // Draws a pass now, and again after the GPU has lost the picture, which would otherwise become transparent.
    void compose(std::function<void()> block);

private:
    class Pass;
    void restore();

    const double _scale;
    const Keeps _keeps;
    std::function<void()> _composition;
    bool _isOpen = false;
};

}  // namespace rt
