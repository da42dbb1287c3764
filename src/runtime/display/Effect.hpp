#pragma once
#include <array>

#include "runtime/display/Node.hpp"

namespace rt {

// Changes how a node and what it contains are drawn.
class Effect : public Object {
public:
    virtual void draw(Renderer& renderer, Node& node, const Matrix& matrix, double alpha) = 0;

protected:
    static void drawPlain(Renderer& renderer, Node& node, const Matrix& matrix, double alpha) {
        node.draw(renderer, matrix, alpha);
    }
};

// Each row computes one of the new red, green, blue and alpha: the old red, green, blue, alpha and 1, each multiplied
// by its factor, are added up. The colours are not multiplied by alpha here.
using ColourMatrix = std::array<std::array<double, 5>, 4>;
ColourMatrix greyscale(double alpha = 1);

class ColourEffect : public Effect {
public:
    explicit ColourEffect(const ColourMatrix& matrix) : _matrix(matrix) {}
    void draw(Renderer& renderer, Node& node, const Matrix& matrix, double alpha) override;

private:
    const ColourMatrix _matrix;
};

class BlurEffect : public Effect {
public:
    // Radii in points. A resolution below 1 is quicker and coarser.
    BlurEffect(double x, double y, double resolution = 1) : _x(x), _y(y), _resolution(resolution) {}
    void draw(Renderer& renderer, Node& node, const Matrix& matrix, double alpha) override;

private:
    const double _x, _y, _resolution;
};

// Draws the node's shape in one colour below the node.
class ShadowEffect : public Effect {
public:
    ShadowEffect(Point offset, std::uint32_t rgb, double alpha);
    void draw(Renderer& renderer, Node& node, const Matrix& matrix, double alpha) override;

private:
    const Point _offset;
    const ColourMatrix _matrix;
};

}  // namespace rt
