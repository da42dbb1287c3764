#include "desktop/PictureCutter.hpp"

#include <array>

#include "runtime/display/Picture.hpp"

namespace rt {

namespace {

using Colour = std::array<double, 4>;

// The colour at a point, interpolated between the four pixels around it.
Colour sample(const Pixels& source, Point point) {
    Colour sum{};
    if (!Rect{0, 0, double(source.width), double(source.height)}.contains(point)) return sum;
    double left = std::floor(point.x - 0.5), top = std::floor(point.y - 0.5);
    double right = point.x - 0.5 - left, down = point.y - 0.5 - top;
    for (int i = 0; i < 4; ++i) {
        double share = (i % 2 ? right : 1 - right) * (i / 2 ? down : 1 - down);
        int x = std::clamp(int(left) + i % 2, 0, source.width - 1);
        int y = std::clamp(int(top) + i / 2, 0, source.height - 1);
        const std::uint8_t* pixel = &source.bytes[(std::size_t(y) * source.width + x) * 4];
        for (int part = 0; part < 4; ++part) sum[part] += pixel[part] * share;
    }
    return sum;
}

// How much of a pixel lies inside the rounded corners, from 0 to 1.
double coverage(Point point, Size size, double radius) {
    double x = std::max({radius - point.x, point.x - (size.width - radius), 0.});
    double y = std::max({radius - point.y, point.y - (size.height - radius), 0.});
    return x > 0 && y > 0 ? std::clamp(radius + 0.5 - std::hypot(x, y), 0., 1.) : 1;
}

}  // namespace

Pixels cut(const Pixels& source, const PictureCut& cut) {
    double width = std::round(cut.area.width * cut.scale), height = std::round(cut.area.height * cut.scale);
    if (source.format != PixelFormat::rgba8888) fail(error::BAD_PICTURE, "a compressed picture");
    if (!(width >= 1 && height >= 1 && width < 1e6 && height < 1e6)) fail(error::BAD_PICTURE, "unusable cut");
    checkPictureSize(std::uint64_t(width), std::uint64_t(height));
    Pixels result{int(width), int(height), PixelFormat::rgba8888, {}};
    result.bytes.reserve(std::size_t(width * height) * 4);
    for (double y = 0.5; y < height; ++y)
        for (double x = 0.5; x < width; ++x) {
            Colour colour = sample(source, {cut.area.x + x / cut.scale, cut.area.y + y / cut.scale});
            double share = coverage({x, y}, {width, height}, cut.cornerRadius);
            for (double part : colour) result.bytes.push_back(std::uint8_t(std::lround(part * share)));
        }
    return result;
}

}  // namespace rt
