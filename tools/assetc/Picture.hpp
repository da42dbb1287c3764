#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "Drawing.hpp"

namespace assetc {

// Pixels in cairo's format: 32 bits per pixel, with alpha in the highest byte and the colours multiplied by it.
struct Picture {
    Picture() = default;
    explicit Picture(Size size) : size(size), pixels(static_cast<size_t>(size.width) * size.height) {}

    uint32_t& at(int x, int y) { return pixels[static_cast<size_t>(y) * size.width + x]; }
    uint32_t at(int x, int y) const { return pixels[static_cast<size_t>(y) * size.width + x]; }
    bool operator==(const Picture&) const = default;

    Size size;
    std::vector<uint32_t> pixels;
};

Picture cut(const Picture& whole, const Area& part);

std::string_view bytesOf(const Picture& picture);

// Throws std::invalid_argument if the SVG is invalid.
Picture render(const PlainDrawing& drawing);

std::string toPng(const Picture& picture);

}  // namespace assetc
