/*
 * Decodes small pictures of several formats and checks their pixels, their errors and what they
 * look like on the screen. Most inputs are constants, and Ktx assembles its files from header
 * fields so that a test can spoil a single one. errorOf reduces a decoding attempt to a string,
 * which the tests for unusable, cut and damaged files share. The last test goes through Texture
 * instead of decodePicture and reads colours back from the screen.
 */
#include "runtime/display/Picture.hpp"

#include "kit/Screen.hpp"
#include "runtime/display/Image.hpp"
#include "runtime/file/Encoding.hpp"

using namespace rt;

namespace {

// The JPG has 8 x 8 pixels in one grey. The GIF has 3 x 5, interlaced and partly transparent.
constexpr const char* JPG =
    "/9j/4AAQSkZJRgABAQAAAQABAAD/"
    "2wBDAAMCAgMCAgMDAwMEAwMEBQgFBQQEBQoHBwYIDAoMDAsKCwsNDhIQDQ4RDgsLEBYQERMUFRUVDA8X"
    "GBYUGBIUFRT/wgALCAAIAAgBAREA/8QAFAABAAAAAAAAAAAAAAAAAAAAB//aAAgBAQAAAAFg/8QAFBABAAAAAAAAAAAAAAAAAAAAAP/"
    "aAAgB"
    "AQABBQJ//8QAFBABAAAAAAAAAAAAAAAAAAAAAP/aAAgBAQAGPwJ//8QAFBABAAAAAAAAAAAAAAAAAAAAAP/aAAgBAQABPyF//"
    "9oACAEBAAAA"
    "EH//xAAUEAEAAAAAAAAAAAAAAAAAAAAA/9oACAEBAAE/EH//2Q==";
constexpr const char* GIF = "R0lGODlhAwAFAJEAAAAAAP8AAAD/AAAA/yH5BAEAAAAALAEAAAACAAUAQAIFDCRzEFEAOw==";
constexpr const char* PNG_OF_16000 =
    "iVBORw0KGgoAAAANSUhEUgAAPoAAAD6ACAYAAABBft/eAAAAC0lEQVR4nGNggAEAAAoAAX+AdF4AAAAASUVORK5CYII=";

// Describes a file by its header fields and turns into its bytes on conversion. The fields are not
// checked against each other, so a copy with one changed field is a file with just that
// contradiction.
struct Ktx {
    std::uint32_t type, format, internalFormat, width, height;
    Bytes pixels;
    std::uint32_t faces = 1, keyValueBytes = 0;

    operator Bytes() const {
        Bytes file = *fromHex("ab4b5458203131bb0d0a1a0a01020304");
        // Each number takes four bytes, lowest first. The last one comes from the pixels that are
        // really there, not from width and height, and keyValueBytes is announced without any such
        // bytes being written.
        for (std::uint32_t number : {type, 1u, format, internalFormat, format, width, height, 0u, 0u, faces,
                                     1u, keyValueBytes, std::uint32_t(pixels.size())})
            for (int shift : {0, 8, 16, 24}) file.push_back(std::uint8_t(number >> shift));
        file.insert(file.end(), pixels.begin(), pixels.end());
        return file;
    }
};
// Red above blue, which is the top and bottom colour expected on the screen.
const Ktx RGBA{0x1401, 0x1908, 0x8058, 1, 2, {255, 0, 0, 255, 0, 0, 255, 255}};
// Rows are padded to 4 bytes.
const Ktx PACKED{0x8033, 0x1908, 0x8056, 1, 2, {0x0F, 0xF0, 0, 0, 0xFF, 0x00, 0, 0}};
const Ktx OPAQUE{0x8363, 0x1907, 0x8D62, 1, 2, {0x00, 0xF8, 0, 0, 0x1F, 0x00, 0, 0}};
const Ktx COMPRESSED{0, 0, 0x8D64, 1, 2, {0xF0, 0, 0, 0, 0, 0, 0, 0}};

Bytes png() {
    return encodePicture({2, 1, PixelFormat::rgba8888, {100, 50, 0, 128, 255, 255, 255, 255}});
}

// Gives an empty string for a file that decodes and the message for a BAD_PICTURE. Other ids
// become a fixed text that holds none of the expected message parts, so they cannot pass for the
// right failure.
std::string errorOf(ByteView file) {
    try {
        decodePicture(file);
        return "";
    } catch (const Error& error) { return error.id == error::BAD_PICTURE ? error.what() : "another error"; }
}

}  // namespace

TEST(Picture, IsKnownByItsContent) {
    // PNG stores colours that are not multiplied by alpha. 100 at alpha 128 is stored as 199, and
    // 199 * 128 / 255 gives 100 again.
    EXPECT_EQ(decodePicture(png()).bytes, (Bytes{100, 50, 0, 128, 255, 255, 255, 255}))
        << "multiplied by alpha";
    EXPECT_EQ(decodePicture(*fromBase64(JPG)).bytes, [] {
        // Fills all four channels with the grey, then sets each fourth byte, the alpha, to opaque.
        Bytes grey(8 * 8 * 4, 200);
        for (std::size_t i = 3; i < grey.size(); i += 4) grey[i] = 255;
        return grey;
    }());
    Pixels gif = decodePicture(*fromBase64(GIF));
    EXPECT_EQ(gif.width, 3);
    // One letter per pixel, three to a row, with a blank for a transparent one.
    std::string colours;
    for (std::size_t i = 0; i < gif.bytes.size(); i += 4)
        colours += !gif.bytes[i + 3] ? ' ' : gif.bytes[i] ? 'r' : gif.bytes[i + 1] ? 'g' : 'b';
    // An interlaced GIF of five rows stores them in the order 0, 4, 2, 1, 3. Left in that order,
    // the second row would read " gg" instead of " g ".
    EXPECT_EQ(colours, " r  g  b  rr gg");
}

TEST(Picture, UnusableFilesFailWithOneError) {
    struct Case {
        const char* name;
        Bytes file;
        const char* part;  // of the message
    };
    // Takes the file by value, so the shared constants stay as they are.
    auto with = [](Ktx ktx, auto change) {
        change(ktx);
        return Bytes(ktx);
    };
    Bytes largeGif = *fromBase64(GIF);
    // Bytes 6 to 9 of a GIF hold width and height, two bytes each, so both become 65535.
    std::fill_n(&largeGif[6], 4, 0xFF);
    // Some values aim at 32-bit arithmetic: 0xFFFFFFF0 key value bytes behind a header of 64 wrap
    // to 48, which looks like a place inside the file. The short file claims 2 x 2 pixels, 16
    // bytes, but has 8.
    const Case CASES[] = {
        {"nothing", {}, "unknown kind"},
        {"large png", *fromBase64(PNG_OF_16000), "too large"},
        {"large gif", largeGif, "too large"},
        {"large ktx", with(COMPRESSED, [](Ktx& ktx) { ktx.width = 0xFFFFFFFF; }), "too large"},
        {"no size", with(COMPRESSED, [](Ktx& ktx) { ktx.height = 0; }), "no size"},
        {"short ktx", with(RGBA, [](Ktx& ktx) { ktx.width = 2; }), "wrong length"},
        {"cube", with(RGBA, [](Ktx& ktx) { ktx.faces = 6; }), "not a single picture"},
        {"key values", with(RGBA, [](Ktx& ktx) { ktx.keyValueBytes = 0xFFFFFFF0; }), "cut off"},
        {"unknown pixels", with(RGBA, [](Ktx& ktx) { ktx.type = 0x1406; }), "unknown pixels"},
        {"unknown compression", with(COMPRESSED, [](Ktx& ktx) { ktx.internalFormat = 0x83F0; }),
         "compression"},
    };
    for (const Case& bad : CASES) EXPECT_NE(errorOf(bad.file).find(bad.part), std::string::npos) << bad.name;
}

TEST(Picture, CutAndDamagedFilesNeverPassForWhole) {
    for (const Bytes& file : {png(), *fromBase64(JPG), *fromBase64(GIF), Bytes(PACKED), Bytes(COMPRESSED)}) {
        const Bytes whole = decodePicture(file).bytes;
        for (std::size_t size = 0; size < file.size(); ++size) {
            Bytes cut(file.begin(), file.begin() + std::ptrdiff_t(size));
            // A cut file may still decode, for instance if only an end mark is gone, but then it
            // has to give the very same pixels.
            if (errorOf(cut).empty()) {
                EXPECT_EQ(decodePicture(cut).bytes, whole) << size << " of " << file.size();
            }
            Bytes damaged = file;  // may give any result, as long as the sanitizers find nothing
            damaged[size] ^= 0xFF;
            EXPECT_NE(errorOf(damaged), "another error");
        }
    }
}

TEST(Picture, EveryFormatReachesTheScreen) {
    kit::World world;
    kit::Screen screen(world, {8, 8});
    struct Case {
        const char* name;
        Texture texture;
        std::uint32_t top, bottom;
    };
    // A function, because ofPixels is given something that makes the pixels rather than the pixels
    // themselves.
    auto plain = [] { return Pixels{1, 2, PixelFormat::rgba8888, {255, 0, 0, 255, 0, 0, 255, 255}}; };
    const Case CASES[] = {
        {"rgba", Texture::decode(RGBA), 0xFF0000, 0x0000FF},
        {"packed", Texture::decode(PACKED), 0xFF0000, 0x0000FF},
        {"opaque", Texture::decode(OPAQUE), 0xFF0000, 0x0000FF},
        {"compressed", Texture::decode(COMPRESSED), 0xFF0202, 0xFF0202},
        {"packed here", Texture::ofPixels(plain, {.format = PixelFormat::rgba4444}), 0xFF0000, 0x0000FF},
        {"opaque here", Texture::ofPixels(plain, {.format = PixelFormat::rgb565, .mipmaps = true}), 0xFF0000,
         0x0000FF},
        {"one colour", Texture::ofColour(0x804020, 1, {1, 2}), 0x804020, 0x804020},
    };
    for (const Case& shown : CASES) {
        auto image = screen.root().add(make<Image>(shown.texture));
        EXPECT_EQ(screen.colourAt({0, 0}), shown.top) << shown.name;
        EXPECT_EQ(screen.colourAt({0, 1}), shown.bottom) << shown.name;
        // Without this, a texture that draws nothing would pass, as the previous red and blue
        // would still be there.
        image->leave();
    }
    // With two pixels to a point, the picture of 2 pixels is 1 point wide.
    EXPECT_EQ(Texture::decode(png(), {.scale = 2}).width(), 1);
}
