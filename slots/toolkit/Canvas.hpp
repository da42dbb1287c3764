#pragma once
#include "runtime/display/Image.hpp"
#include "runtime/display/RenderTexture.hpp"

namespace slots {

using rt::Ref;

// A picture that a game draws while it runs, clear at first. Each drawing, and each bundle of them, begins anew unless
// the canvas is persistent.
class Canvas : public rt::Image {
public:
    explicit Canvas(rt::Size size, bool isPersistent = false);

    // Through the matrix, or else where the target stands by itself.
    void drawTarget(rt::Node& target, std::optional<rt::Matrix> matrix = {}, bool erase = false,
                    double alpha = 1);
    // Many drawings in one go, at once or when the canvas is next shown.
    virtual void drawBundled(std::function<void()> block);
    void drawTile(rt::Node& target, int across, int down, double alpha = 1);  // copies side by side
    void clear() { _picture->clear(); }

private:
    const Ref<rt::RenderTexture> _picture;
};

}  // namespace slots
