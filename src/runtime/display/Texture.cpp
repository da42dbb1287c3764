/*
 * Turns pixels into OpenGL textures and can make them again after the GPU context was lost. A
 * TextureData owns one OpenGL texture and a function that fills it, which handle() runs when there
 * is no texture yet. A Texture is a light view of such data: a rectangle of it with a size in
 * points, so several can share the same data. When the context is lost, loseAll() must run before
 * restoreAll(), which refills the textures that existed.
 */
#include "runtime/display/Texture.hpp"

#include <GLES3/gl3.h>

#include "runtime/display/Ktx.hpp"
#include "runtime/display/Picture.hpp"
#include "runtime/display/Renderer.hpp"
#include "runtime/display/Stage.hpp"
#include "runtime/object/Log.hpp"

namespace rt {

namespace {

struct Upload {  // what OpenGL calls a format
    GLenum internalFormat, format, type;
};
// Indexed by the number of the PixelFormat, so a new format needs its entry at the same position.
// The compressed format has no pixel format or type, so replace() can't be used with it.
constexpr Upload UPLOADS[] = {
    // in the order of PixelFormat
    {GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE},
    {GL_RGBA4, GL_RGBA, GL_UNSIGNED_SHORT_4_4_4_4},
    {GL_RGB565, GL_RGB, GL_UNSIGNED_SHORT_5_6_5},
    {GL_COMPRESSED_RGB8_ETC2, 0, 0},  // ETC2 can also read etc1
    {GL_R8, GL_RED, GL_UNSIGNED_BYTE},
};

int largestSide() {
    // Stays 0 if OpenGL writes no answer, which the constructor takes as a missing context.
    GLint side = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &side);
    return side;
}

struct Place {
    int x, y;
};
// Overwrites part of storage that must already exist in a matching format.
void replace(unsigned texture, const Pixels& pixels, Place place, int rows, const std::uint8_t* bytes) {
    const Upload& kind = UPLOADS[int(pixels.format)];
    glBindTexture(GL_TEXTURE_2D, texture);
    // Rows follow each other without padding. By default OpenGL expects them to start at multiples
    // of 4 bytes, which would skew a picture of 5 one-byte pixels per row.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, place.x, place.y, pixels.width, rows, kind.format, kind.type, bytes);
}

bool areOpaque(const Pixels& pixels) {
    return pixels.isOpaque || pixels.format == PixelFormat::rgb565 || pixels.format == PixelFormat::etc1;
}

// Shared by all textures, so that changed() doesn't give the same version to two of them.
std::uint64_t s_versions = 0;

}  // namespace

// ---- TextureData

TextureData::TextureData(int width, int height, Fill fill, const TextureOptions& options)
    : _width(width),
      _height(height),
      _fill(std::move(fill)),
      _mipmaps(options.mipmaps),
      _repeats(options.repeats) {
    int largest = largestSide();
    if (!largest) fail(0, "there is no GPU context for a picture");
    if (width > largest || height > largest) fail(error::BAD_PICTURE, "the picture is too large for the GPU");
}

void TextureData::onClose() {
    Renderer::finishDrawing();  // drawings that are not painted yet may use it
    glDeleteTextures(1, &_handle);
    _handle = 0;
    _fill = {};
    _isOpaque = false;
    changed();
}

void TextureData::changed() {
    _version = ++s_versions;
    Stage::redraw();
}

void TextureData::upload(const Pixels& pixels) {
    const Upload& kind = UPLOADS[int(pixels.format)];
    // Without bytes, OpenGL only reserves storage with undefined content. Such a texture doesn't
    // count as opaque.
    const void* bytes = pixels.bytes.empty() ? nullptr : pixels.bytes.data();
    // OpenGL ES can't generate mipmaps for compressed pictures.
    const bool isCompressed = pixels.format == PixelFormat::etc1, hasMipmaps = _mipmaps && !isCompressed;
    // Drawings that still wait must be painted with the old pixels, as the handle stays the same.
    if (_handle) Renderer::finishDrawing();
    if (!_handle) glGenTextures(1, &_handle);
    glBindTexture(GL_TEXTURE_2D, _handle);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (isCompressed)
        glCompressedTexImage2D(GL_TEXTURE_2D, 0, kind.internalFormat, pixels.width, pixels.height, 0,
                               GLsizei(pixels.bytes.size()), bytes);
    else
        glTexImage2D(GL_TEXTURE_2D, 0, kind.internalFormat, pixels.width, pixels.height, 0, kind.format,
                     kind.type, bytes);
    if (hasMipmaps) glGenerateMipmap(GL_TEXTURE_2D);
    // A filter that reads mipmaps would make a texture without them incomplete, and it would be
    // drawn black.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, hasMipmaps ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    for (GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, side, _repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    // The single channel is stored as red. Copying it to the others makes a value of 0.5 read as
    // 0.5 in all four, like white multiplied by its alpha.
    if (pixels.format == PixelFormat::alpha8)
        for (GLenum part : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
            glTexParameteri(GL_TEXTURE_2D, part, GL_RED);
    _isOpaque = bytes && areOpaque(pixels);
    changed();
}

// Lets a large picture be uploaded in steps, which must end with the last rows, since the opacity
// and the mipmaps are settled then. For 64 x 32 pixels of 4 bytes, a row has 256 bytes, so row 8
// starts at byte 2048. A fill function must not call this before upload(), because handle() would
// run the fill again without end.
void TextureData::uploadRows(const Pixels& pixels, int first, int count) {
    const std::size_t row = pixels.bytes.size() / std::size_t(pixels.height);
    replace(handle(), pixels, {0, first}, count, &pixels.bytes[std::size_t(first) * row]);
    changed();
    if (first + count < pixels.height) return;
    _isOpaque = areOpaque(pixels);
    if (_mipmaps) glGenerateMipmap(GL_TEXTURE_2D);
}

// Leaves the version, the opacity and the mipmaps as they are and doesn't ask for a new frame.
void TextureData::uploadPart(const Pixels& pixels, int x, int y) {
    replace(handle(), pixels, {x, y}, pixels.height, pixels.bytes.data());
}

// Returns 0 for a closed or broken texture. A failed fill is not tried again in each frame, but
// only after loseAll() has cleared the mark.
unsigned TextureData::handle() {
    if (_handle || _isBroken || closed()) return _handle;
    try {
        if (_fill)
            _fill(*this);
        else
            upload({_width, _height});
    } catch (const std::exception& error) {
        _isBroken = true;
        log(Level::error, "Texture", std::string("a picture stays empty: ") + error.what());
    }
    return _handle;
}

void TextureData::loseAll() {
    each([](Object& object) {
        auto* data = dynamic_cast<TextureData*>(&object);
        if (!data) return;
        data->_isBroken = false;
        if (!data->_handle) return;
        glDeleteTextures(1, &data->_handle);
        data->_handle = 0;
        // Textures that were not uploaded yet get no mark and still wait for their first use.
        data->_wasLost = true;
    });
}

void TextureData::restoreAll() {
    // Collected first, so that no fill function runs, and perhaps creates objects, while each()
    // goes through them.
    std::vector<Ref<TextureData>> lost;
    each([&](Object& object) {
        auto* data = dynamic_cast<TextureData*>(&object);
        if (data && std::exchange(data->_wasLost, false)) lost.emplace_back(data);
    });
    while (!lost.empty()) {  // the oldest first, because later ones may be drawn from them
        lost.back()->handle();
        lost.pop_back();
    }
}

// ---- Texture

Texture::Texture(Ref<TextureData> data, double scale)
    : _data(std::move(data)),
      _area{0, 0, _data->width() / scale, _data->height() / scale},
      _size{_area.width, _area.height},
      _scale(scale) {}

Texture Texture::load(std::function<Bytes()> file, const TextureOptions& options) {
    Bytes bytes = file();
    Pixels pixels = decodePicture(bytes, options.format);
    TextureOptions own = options;
    // The decoder may choose another format than the requested one. Later fills have to use the
    // same one, and it also decides the type of the data.
    own.format = pixels.format;
    Texture texture = readWhenShown(std::move(file), pixels.width, pixels.height, own);
    if (!isKtx(bytes)) texture.data()->upload(pixels);  // ktx is quick to read when needed
    return texture;
}

// Doesn't open the file, so the caller must know its size in pixels. The size in points is
// computed from it.
Texture Texture::readWhenShown(std::function<Bytes()> file, int width, int height,
                               const TextureOptions& options) {
    auto fill = [file = std::move(file), format = options.format](TextureData& data) {
        data.upload(decodePicture(file(), format));
    };
    const bool isCompressed = options.format == PixelFormat::etc1;
    return Texture(isCompressed ? make<CompressedPicture>(width, height, std::move(fill), options)
                                : make<TextureData>(width, height, std::move(fill), options),
                   options.scale);
}

Texture Texture::decode(Bytes file, const TextureOptions& options) {
    // The encoded file stays in memory with the fill function, until the data is closed.
    return load([file = std::move(file)] { return file; }, options);
}

// Calls `pixels` at once and again after a loss of the context, so it must own what it needs and
// return the same size each time.
Texture Texture::ofPixels(std::function<Pixels()> pixels, const TextureOptions& options) {
    Pixels first = pixels();
    auto fill = [pixels = std::move(pixels), format = options.format](TextureData& data) {
        data.upload(packed(pixels(), format));
    };
    auto data = make<TextureData>(first.width, first.height, std::move(fill), options);
    data->upload(packed(std::move(first), options.format));
    return Texture(std::move(data), options.scale);
}

Texture Texture::ofColour(std::uint32_t rgb, double alpha, Size points) {
    Texture texture = ofPixels([colour = vertexColour(rgb, alpha)] {
        Pixels texel{1, 1};
        // Lowest byte first: 0x80402010 becomes the bytes 10 20 40 80.
        for (int shift : {0, 8, 16, 24}) texel.bytes.push_back(std::uint8_t(colour >> shift));
        return texel;
    });
    // Stretches the single pixel to the wanted size.
    texture._area = {0, 0, points.width, points.height};
    texture._size = points;
    return texture;
}

Texture Texture::region(const Rect& region, const Rect& frame) const {
    Texture part = *this;
    // Texture coordinates per point. If 200 points cover the coordinates 0 to 1, a region at x =
    // 50 with width 100 gets 0.25 and 0.5. An empty texture gives 0 instead of a division by zero.
    double across = _area.width > 0 ? _coordinates.width / _area.width : 0;
    double down = _area.height > 0 ? _coordinates.height / _area.height : 0;
    part._coordinates = {_coordinates.x + region.x * across, _coordinates.y + region.y * down,
                         region.width * across, region.height * down};
    part._size = {region.width, region.height};
    part._area = {0, 0, region.width, region.height};
    if (!frame.empty()) {
        part._size = {frame.width, frame.height};
        // The frame is the size before empty edges were cut off, relative to the region. With
        // frame.x = -5 and width 120, a region of width 100 is drawn at 5 within a size of 120.
        part._area = {-frame.x, -frame.y, region.width, region.height};
    }
    part._isRegion = true;
    return part;
}

void Texture::release() {
    if (!_data) return;
    // Closing the data empties every Texture that shares it, so a region just drops its reference.
    // A plain copy of a whole texture does close it.
    if (!_isRegion) _data->close();
    _data = nullptr;
}

}  // namespace rt
