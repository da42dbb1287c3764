#pragma once
#include <cstdint>
#include <functional>

#include "runtime/display/Geometry.hpp"
#include "runtime/object/Object.hpp"
#include "runtime/value/Bytes.hpp"

namespace rt {

enum class PixelFormat : std::uint8_t {
    rgba8888,
    rgba4444,
    rgb565,
    etc1,    // compressed, opaque
    alpha8,  // white, of this opacity
};

// Rows from the top; colours are multiplied by their alpha.
struct Pixels {
    int width = 0, height = 0;
    PixelFormat format = PixelFormat::rgba8888;
    Bytes bytes;
    bool isOpaque = false;  // for certain
};

struct TextureOptions {
    double scale = 1;                            // pixels a point
    PixelFormat format = PixelFormat::rgba8888;  // of pictures; compressed files bring their own
    bool mipmaps = false;
    bool repeats = false;  // past its edges, instead of stretching them
};

// A picture on the GPU, shared by all textures that show a part of it. Closed, it draws nothing.
class TextureData : public Object {
public:
    // Called when the picture is first shown, and again after the GPU has lost it.
    using Fill = std::function<void(TextureData&)>;

    TextureData(int width, int height, Fill fill = {}, const TextureOptions& options = {});

    int width() const { return _width; }
    int height() const { return _height; }
    void upload(const Pixels& pixels);  // all of it; without bytes there is only room for it
    void uploadRows(const Pixels& pixels, int first, int count);  // of the whole picture
    void uploadPart(const Pixels& pixels, int x, int y);  // a smaller one, where nobody shows anything yet
    void changed();                                       // it has other pixels
    unsigned handle();                                    // fills it when needed; 0: there is nothing to draw
    std::uint64_t version() const { return _version; }    // of its pixels; no other picture has the same
    bool isOpaque() const { return _isOpaque; }

    static void loseAll();     // the GPU's context goes
    static void restoreAll();  // in a new one

protected:
    void onClose() override;

private:
    int _width, _height;
    Fill _fill;
    bool _mipmaps, _repeats;
    unsigned _handle = 0;
    std::uint64_t _version = 0;
    bool _isOpaque = false, _wasLost = false, _isBroken = false;
};

// A picture, or a region of one, as nodes show it. Copies are cheap. The pixels around a region show at its edges
// when it is stretched: whoever packs an atlas repeats the outermost ones there.
class Texture {
public:
    Texture() = default;  // draws nothing
    explicit Texture(Ref<TextureData> data, double scale = 1);

    // Sources are asked again after the GPU has lost the picture. Unusable ones fail with error::BAD_PICTURE.
    // Files may be png, jpg, gif or ktx.
    static Texture load(std::function<Bytes()> file, const TextureOptions& options = {});
    static Texture readWhenShown(std::function<Bytes()> file, int width, int height,
                                 const TextureOptions& options);  // the pixels of the file's picture
    static Texture decode(Bytes file, const TextureOptions& options = {});
    static Texture ofPixels(std::function<Pixels()> pixels, const TextureOptions& options = {});
    static Texture ofColour(std::uint32_t rgb, double alpha, Size points);

    // `region` in points of the pixels shown here. With a frame the picture measures as frame.width x frame.height
    // and lies at (-frame.x, -frame.y) in it: trimmed pictures keep their size.
    Texture region(const Rect& region, const Rect& frame = {}) const;

    double width() const { return _size.width; }
    double height() const { return _size.height; }
    const Size& size() const { return _size; }
    const Rect& area() const { return _area; }                // where its pixels lie in that size
    const Rect& coordinates() const { return _coordinates; }  // 0 to 1, in the shared picture
    double scale() const { return _scale; }
    TextureData* data() const { return _data.get(); }
    explicit operator bool() const { return _data && !_data->closed(); }
    bool operator==(const Texture&) const = default;

    void release();  // frees the GPU memory for every view of the picture; of a region drops only that

private:
    Ref<TextureData> _data;
    Rect _coordinates{0, 0, 1, 1}, _area;
    Size _size;
    double _scale = 1;
    bool _isRegion = false;
};

}  // namespace rt
