/*
 * Turns picture files into pixels and pixels into png files. decodePicture() chooses a decoder by
 * the first bytes of the file; those for png, jpg and gif get their memory from emptyPicture(),
 * which checks the size first, and deliver rgba8888 that packed() then reduces to 16 bits if
 * wanted. Ktx files go to readKtx() and skip that step. Colours are kept multiplied by alpha,
 * which encodePicture() undoes. Unusable files end in failPicture(), which throws off the decoder
 * objects and so releases their library state.
 */
#include "runtime/display/Picture.hpp"

#include <gif_lib.h>
#include <png.h>
#include <turbojpeg.h>

#include "runtime/display/Ktx.hpp"

namespace rt {

namespace {

// Both limits apply: 16384 x 1024 pixels are just allowed, 16384 x 1025 are not.
constexpr std::uint64_t LONGEST_SIDE = 16384, LARGEST_AREA = 4096 * 4096;  // 64 MiB

[[noreturn]] void failPicture(std::string_view why) {
    fail(error::BAD_PICTURE, "unusable picture: " + std::string(why));
}

// The parameters are unsigned and wide, so a negative int from a decoder arrives as a huge number
// and fails the check.
Pixels emptyPicture(std::uint64_t width, std::uint64_t height) {
    checkPictureSize(width, height);
    return {int(width), int(height), PixelFormat::rgba8888, Bytes(width * height * 4)};
}

void multiplyByAlpha(Pixels& pixels) {
    pixels.isOpaque = true;
    for (std::uint8_t *pixel = pixels.bytes.data(), *end = pixel + pixels.bytes.size(); pixel < end;
         pixel += 4) {
        const unsigned alpha = pixel[3];
        if (alpha == 255) continue;
        pixels.isOpaque = false;
        // Adding 127 rounds to the nearest value: a colour of 200 with alpha 128 becomes (25600 +
        // 127) / 255 = 100.
        for (int part = 0; part < 3; ++part) pixel[part] = std::uint8_t((pixel[part] * alpha + 127) / 255);
    }
}

// The base must start zeroed, as libpng expects. Its destructor frees what libpng holds between
// reading the header and the pixels, also when decoding fails in between.
struct Png : png_image {  // a png file whose header has been read
    explicit Png(ByteView file) : png_image{} {
        version = PNG_IMAGE_VERSION;
        if (!png_image_begin_read_from_memory(this, file.data(), file.size())) failPicture(message);
        // Set after the header is read, because that call stores the file's own format here. From
        // now on it is the format that libpng converts to.
        format = PNG_FORMAT_RGBA;
    }
    ~Png() { png_image_free(this); }
    Png(const Png&) = delete;
};

Pixels decodePng(ByteView file) {
    Png png(file);
    Pixels pixels = emptyPicture(png.width, png.height);
    // A row stride of 0 means rows without gaps, which is how emptyPicture() sizes the memory.
    if (!png_image_finish_read(&png, nullptr, pixels.bytes.data(), 0, nullptr)) failPicture(png.message);
    multiplyByAlpha(pixels);
    return pixels;
}

Pixels decodeJpg(ByteView file) {
    std::unique_ptr<void, int (*)(void*)> decoder(tjInitDecompress(), tjDestroy);
    auto size = static_cast<unsigned long>(file.size());
    int width, height, sampling, colours;
    if (tjDecompressHeader3(decoder.get(), file.data(), size, &width, &height, &sampling, &colours))
        failPicture(tjGetErrorStr2(decoder.get()));
    Pixels pixels = emptyPicture(width, height);
    // The flags turn damaged data and an excessive number of progressive scans into errors;
    // without them, a partly decoded picture could pass as a good one. The pitch of 0 means rows
    // without gaps.
    bool isDecoded = !tjDecompress2(decoder.get(), file.data(), size, pixels.bytes.data(), width, 0, height,
                                    TJPF_RGBA, TJFLAG_LIMITSCANS | TJFLAG_STOPONWARNING);
    if (!isDecoded) failPicture(tjGetErrorStr2(decoder.get()));
    // Jpg has no alpha and the decoder writes 255 for it, so multiplyByAlpha() isn't needed.
    pixels.isOpaque = true;
    return pixels;
}

// ---- gif: only the first picture is read, so that a long animation takes no memory

class Gif {
public:
    // DGifOpen() already calls read() for the header, so _rest must be initialised before _file.
    // Members are initialised in the order of their declaration, which must therefore stay as it
    // is.
    explicit Gif(ByteView file) : _rest(file), _file(DGifOpen(this, read, nullptr)) {
        if (!_file) failPicture("damaged gif");
    }
    ~Gif() { DGifCloseFile(_file, nullptr); }
    Gif(const Gif&) = delete;

    // Walks through the records up to the first picture. Extensions before it are read because
    // they can name its transparent colour; the end of the file before a picture is an error.
    Pixels decode() {
        for (;;) {
            GifRecordType type;
            check(DGifGetRecordType(_file, &type));
            if (type == EXTENSION_RECORD_TYPE)
                readExtension();
            else if (type == IMAGE_DESC_RECORD_TYPE)
                return readPicture();
            else
                failPicture("a gif without a picture");
        }
    }

private:
    static int read(GifFileType* gif, GifByteType* target, int size) {
        ByteView& rest = static_cast<Gif*>(gif->UserData)->_rest;
        // At the end of the data this returns fewer bytes than asked for, which the library
        // reports as an error. That also ends the loops on a truncated file.
        std::size_t count = std::min(rest.size(), std::size_t(size));
        std::copy_n(rest.begin(), count, target);
        rest = rest.subspan(count);
        return int(count);
    }
    static void check(int status) {
        if (status == GIF_ERROR) failPicture("damaged gif");
    }

    void readExtension() {
        int code;
        GifByteType* block;
        check(DGifGetExtension(_file, &code, &block));
        while (block) {
            GraphicsControlBlock control;
            // The first byte of a block is its length and the data follows. If several control
            // blocks come before the picture, the last one counts.
            if (code == GRAPHICS_EXT_FUNC_CODE && DGifExtensionToGCB(block[0], block + 1, &control) == GIF_OK)
                _transparent = control.TransparentColor;
            check(DGifGetExtensionNext(_file, &block));
        }
    }

    Pixels readPicture() {
        check(DGifGetImageDesc(_file));
        const GifImageDesc& part = _file->Image;
        // A picture's own colours take precedence over those shared by the whole file.
        const ColorMapObject* colours = part.ColorMap ? part.ColorMap : _file->SColorMap;
        if (!colours) failPicture("a gif without colours");
        Pixels pixels = emptyPicture(_file->SWidth, _file->SHeight);
        // readRow() writes without checking bounds, so the part has to lie within the picture
        // before any row is read.
        if (part.Left + part.Width > pixels.width || part.Top + part.Height > pixels.height)
            failPicture("a gif larger than it says");

        Bytes line(part.Width);
        auto readRow = [&](int row) {
            check(DGifGetLine(_file, line.data(), part.Width));
            std::uint8_t* pixel =
                &pixels.bytes[((part.Top + row) * std::size_t(pixels.width) + part.Left) * 4];
            for (std::uint8_t index : line) {
                // Transparent pixels and indices beyond the colour table leave the pixel as
                // emptyPicture() made it. The others get alpha 255, so their colours need no
                // multiplying.
                if (index != _transparent && index < colours->ColorCount) {
                    const GifColorType& colour = colours->Colors[index];
                    pixel[0] = colour.Red, pixel[1] = colour.Green, pixel[2] = colour.Blue, pixel[3] = 255;
                }
                pixel += 4;
            }
        };
        struct Pass {
            int first, step;
        };
        // The file stores interlaced rows in four passes. With 10 rows, the order is 0, 8, then 4,
        // then 2, 6, then 1, 3, 5, 7, 9.
        constexpr Pass INTERLACED[] = {{0, 8}, {4, 8}, {2, 4}, {1, 2}}, PLAIN[] = {{0, 1}};
        for (Pass pass : part.Interlace ? std::span<const Pass>(INTERLACED) : std::span<const Pass>(PLAIN))
            for (int row = pass.first; row < part.Height; row += pass.step) readRow(row);
        return pixels;
    }

    ByteView _rest;
    GifFileType* _file;
    int _transparent = NO_TRANSPARENT_COLOR;
};

constexpr std::string_view PNG = "\x89PNG";

bool startsWith(ByteView file, std::string_view mark) {
    return asText(file).starts_with(mark);
}

}  // namespace

void checkPictureSize(std::uint64_t width, std::uint64_t height) {
    if (!width || !height) failPicture("it has no size");
    // The sides are compared first, so the product is only computed for sides up to 16384 and
    // can't overflow.
    if (width > LONGEST_SIDE || height > LONGEST_SIDE || width * height > LARGEST_AREA)
        failPicture("too large, " + std::to_string(width) + " x " + std::to_string(height));
}

Pixels packed(Pixels pixels, PixelFormat format) {
    bool isPacked = format == PixelFormat::rgba4444 || format == PixelFormat::rgb565;
    if (!isPacked || pixels.format != PixelFormat::rgba8888) return pixels;
    Pixels result{pixels.width, pixels.height, format, Bytes(pixels.bytes.size() / 2), pixels.isOpaque};
    // Dithering: a colour between two possible ones becomes a fine pattern of both. A smooth sky would show bands.
    constexpr unsigned PATTERN[4][4] = {{8, 0, 10, 2}, {4, 12, 6, 14}, {11, 3, 9, 1}, {7, 15, 5, 13}};
    const std::uint8_t* from = pixels.bytes.data();
    std::uint8_t* to = result.bytes.data();
    for (int i = 0, all = pixels.width * pixels.height; i < all; ++i, from += 4) {
        // The share runs from 7 to 247, below 255, so 0 stays 0 and 255 becomes the largest value
        // at each place. Reduced to 31 steps, 100 gives 3100 / 255 = 12.2: shares from 215 up make
        // it 13, which are 3 of the 16 places, and the others 12.
        const unsigned share = PATTERN[i / pixels.width % 4][i % pixels.width % 4] * 16 + 7;
        auto part = [&](int index, unsigned largest) { return (from[index] * largest + share) / 255; };
        // All parts of a pixel use the same share, so in rgba4444 a colour that was not above its
        // alpha doesn't get above it here.
        const unsigned pixel = format == PixelFormat::rgb565
                                   ? part(0, 31) << 11 | part(1, 63) << 5 | part(2, 31)
                                   : part(0, 15) << 12 | part(1, 15) << 8 | part(2, 15) << 4 | part(3, 15);
        *to++ = std::uint8_t(pixel);
        *to++ = std::uint8_t(pixel >> 8);
    }
    return result;
}

Pixels decodePicture(ByteView file, PixelFormat format) {
    if (startsWith(file, PNG)) return packed(decodePng(file), format);
    if (startsWith(file, "\xFF\xD8")) return packed(decodeJpg(file), format);
    if (startsWith(file, "GIF8")) return packed(Gif(file).decode(), format);
    if (isKtx(file)) return readKtx(file);
    failPicture("of an unknown kind");
}

// A png is judged by its header alone: damage further on isn't noticed, and isOpaque isn't
// determined. Other kinds are decoded completely and then lose their bytes.
Pixels measurePicture(ByteView file, PixelFormat format) {
    if (startsWith(file, PNG)) {
        const Png png(file);
        checkPictureSize(png.width, png.height);
        return {int(png.width), int(png.height), format};
    }
    Pixels pixels = decodePicture(file, format);
    pixels.bytes.clear();
    return pixels;
}

// Expects rgba8888, four bytes per pixel. Alpha 0 is skipped, as it can't be divided by. With
// alpha 128, a colour of 100 becomes (25500 + 64) / 128 = 199; the limit of 255 catches colours
// above their alpha.
Bytes encodePicture(const Pixels& pixels) {
    Bytes plain = pixels.bytes;  // in a png file, colours are not multiplied by alpha
    for (std::size_t i = 0; i < plain.size(); i += 4)
        for (std::size_t part = i; part < i + 3 && plain[i + 3]; ++part)
            plain[part] = std::uint8_t(std::min((plain[part] * 255 + plain[i + 3] / 2) / plain[i + 3], 255));
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = png_uint_32(pixels.width);
    png.height = png_uint_32(pixels.height);
    png.format = PNG_FORMAT_RGBA;
    // This is an upper bound for the file. Writing replaces it by the real size, to which the
    // buffer is then cut.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    Bytes file(size);
    if (!png_image_write_to_memory(&png, file.data(), &size, 0, plain.data(), 0, nullptr))
        fail(error::BAD_PICTURE, png.message);
    file.resize(size);
    return file;
}

}  // namespace rt
