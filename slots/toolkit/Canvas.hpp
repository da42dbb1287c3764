#pragma once
#include "runtime/display/Image.hpp"
#include "runtime/display/RenderTexture.hpp"

namespace slots {

using rt::Ref;

// A picture that a game draws while it runs, transparent at first. Each drawing or bundle of drawings replaces the
// previous one, unless the canvas is persistent.
class Canvas : public rt::Image {
public:
    explicit Canvas(rt::Size size, bool isPersistent = false);

    // Draws the target with this matrix, or with its own if none is given.
    void drawTarget(rt::Node& target, std::optional<rt::Matrix> matrix = {}, bool erase = false,
                    double alpha = 1);
    // Runs the block, whose drawings form one bundle. With CPU_RENDERING, this waits until the canvas is next shown.
    virtual void drawBundled(std::function<void()> block);
    // Copies the target side by side.
    void drawTile(rt::Node& target, int across, int down, double alpha = 1);
    void clear() { _picture->clear(); }

private:
    const Ref<rt::RenderTexture> _picture;
};

}  // namespace slots
