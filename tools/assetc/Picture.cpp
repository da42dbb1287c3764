#include "Picture.hpp"

#include <librsvg/rsvg.h>
#include <png.h>

#include <memory>
#include <stdexcept>

namespace assetc {
namespace {

void check(GError* error) {
    if (!error) return;
    const std::string message = error->message;
    g_error_free(error);
    throw std::invalid_argument(message);
}

png_byte unmultiplied(uint32_t colour, uint32_t alpha) {
    return static_cast<png_byte>(std::min(255u, (colour * 255 + alpha / 2) / alpha));
}

std::vector<png_byte> toStraightRow(const Picture& picture, int y) {
    std::vector<png_byte> row(static_cast<size_t>(picture.size.width) * 4);
    for (int x = 0; x < picture.size.width; ++x) {
        const uint32_t pixel = picture.at(x, y), alpha = pixel >> 24;
        if (alpha == 0) continue;
        png_byte* target = &row[static_cast<size_t>(x) * 4];
        target[0] = unmultiplied(pixel >> 16 & 255, alpha);
        target[1] = unmultiplied(pixel >> 8 & 255, alpha);
        target[2] = unmultiplied(pixel & 255, alpha);
        target[3] = static_cast<png_byte>(alpha);
    }
    return row;
}

}  // namespace

Picture cut(const Picture& whole, const Area& part) {
    if (part.size == whole.size) return whole;
    Picture picture(part.size);
    for (int y = 0; y < part.size.height; ++y) {
        for (int x = 0; x < part.size.width; ++x) picture.at(x, y) = whole.at(part.x + x, part.y + y);
    }
    return picture;
}

std::string_view bytesOf(const Picture& picture) {
    return {reinterpret_cast<const char*>(picture.pixels.data()),
            picture.pixels.size() * sizeof picture.pixels[0]};
}

Picture render(const PlainDrawing& drawing) {
    GError* error = nullptr;
    const std::unique_ptr<RsvgHandle, void (*)(gpointer)> handle(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(drawing.svg.data()), drawing.svg.size(),
                                  &error),
        g_object_unref);
    check(error);
    Picture picture(drawing.size);
    const std::unique_ptr<cairo_surface_t, void (*)(cairo_surface_t*)> surface(
        cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(picture.pixels.data()),
                                            CAIRO_FORMAT_ARGB32, picture.size.width, picture.size.height,
                                            picture.size.width * 4),
        cairo_surface_destroy);
    const std::unique_ptr<cairo_t, void (*)(cairo_t*)> cairo(cairo_create(surface.get()), cairo_destroy);
    const RsvgRectangle area{0, 0, static_cast<double>(picture.size.width),
                             static_cast<double>(picture.size.height)};
    rsvg_handle_render_document(handle.get(), cairo.get(), &area, &error);
    check(error);
    cairo_surface_flush(surface.get());
    return picture;
}

std::string toPng(const Picture& picture) {
    std::string result;
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    png_set_write_fn(
        png, &result,
        [](png_structp writer, png_bytep bytes, png_size_t size) {
            static_cast<std::string*>(png_get_io_ptr(writer))
                ->append(reinterpret_cast<const char*>(bytes), size);
        },
        nullptr);
    png_set_IHDR(png, info, static_cast<png_uint_32>(picture.size.width),
                 static_cast<png_uint_32>(picture.size.height), 8, PNG_COLOR_TYPE_RGB_ALPHA,
                 PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_set_compression_level(png, 6);
    // Without filters, files of flat drawings are smaller and can be read twice as fast.
    png_set_filter(png, PNG_FILTER_TYPE_BASE, PNG_FILTER_NONE);
    png_write_info(png, info);
    for (int y = 0; y < picture.size.height; ++y) png_write_row(png, toStraightRow(picture, y).data());
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);
    return result;
}

}  // namespace assetc
