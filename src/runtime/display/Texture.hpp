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
    bool isOpaque = false;  // true: no pixel is transparent; false: not known
};

struct TextureOptions {
    double scale = 1;                            // pixels per point
    PixelFormat format = PixelFormat::rgba8888;  // ktx files keep their own format
    bool mipmaps = false;
    bool repeats = false;  // repeats beyond the edges, instead of stretching them
};

// A picture on the GPU, shared by all textures that show a part of it. After close(), it draws nothing.
class TextureData : public Object {
public:
    // Called when the picture is first shown, and again after the GPU has lost it.
    using Fill = std::function<void(TextureData&)>;

    TextureData(int width, int height, Fill fill = {}, const TextureOptions& options = {});

    int width() const { return _width; }
    int height() const { return _height; }
    void upload(const Pixels& pixels);  // the whole picture; without bytes, only allocates memory
    void uploadRows(const Pixels& pixels, int first, int count);  // `pixels` is the whole picture
    void uploadPart(const Pixels& pixels, int x, int y);  // a smaller picture, for a part not shown yet
    void changed();                                       // call this when the pixels have changed
    unsigned handle();                                    // fills the picture if needed; 0: nothing to draw
    std::uint64_t version() const { return _version; }    // of its pixels; unique among all pictures
    bool isOpaque() const { return _isOpaque; }

    static void loseAll();     // the GPU context is lost or ends
    static void restoreAll();  // in a new context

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

// A picture, or a region of one, that nodes can show. Copies are cheap. When a region is stretched, the pixels around
// it can be seen at its edges. So an atlas must repeat the outermost pixels of each region around it.
class Texture {
public:
    Texture() = default;  // draws nothing
    explicit Texture(Ref<TextureData> data, double scale = 1);

    // The functions `file` and `pixels` are called again after the GPU has lost the picture. Files may be png, jpg,
    // gif or ktx; unusable ones fail with error::BAD_PICTURE.
    static Texture load(std::function<Bytes()> file, const TextureOptions& options = {});
    static Texture readWhenShown(std::function<Bytes()> file, int width, int height,
                                 const TextureOptions& options);  // the size of the file's picture, in pixels
    static Texture decode(Bytes file, const TextureOptions& options = {});
    static Texture ofPixels(std::function<Pixels()> pixels, const TextureOptions& options = {});
    static Texture ofColour(std::uint32_t rgb, double alpha, Size points);

    // A part of this texture, in points. A trimmed picture has a frame, which gives it back its original size: it
    // then measures frame.width x frame.height, and its pixels lie at (-frame.x, -frame.y) in there.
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

    void release();  // closes the picture for all textures that show it; a region only lets go of it

private:
    Ref<TextureData> _data;
    Rect _coordinates{0, 0, 1, 1}, _area;
    Size _size;
    double _scale = 1;
    bool _isRegion = false;
};

}  // namespace rt
