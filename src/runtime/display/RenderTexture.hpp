#pragma once
#include <optional>

#include "runtime/display/Renderer.hpp"

namespace rt {

class Node;

// A picture that is drawn by code, clear at first. What a block draws is one pass; single drawings take one each.
class RenderTexture : public TextureData {
public:
    enum class Keeps { everything, lastPass };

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

    // A pass that is drawn now, and again after the GPU has lost the picture; without one it is clear then.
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
