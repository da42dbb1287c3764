/*
 * Turns the bytes of a KTX 1 file into pixels without row padding. The checks run from the
 * identifier through the header to the data length, and each one makes the next read or
 * calculation possible. Only the first stored level is read. Every failure goes through
 * failFile(), so no partly read picture is returned.
 */
#include "runtime/display/Ktx.hpp"

#include <cstring>

#include "runtime/display/Picture.hpp"

namespace rt {

namespace {

constexpr std::string_view IDENTIFIER = "\xABKTX 11\xBB\r\n\x1A\n";
constexpr std::uint32_t OUR_BYTE_ORDER = 0x04030201;

// Filled by copying bytes straight from the file, so the order and the size of the fields must
// stay as they are in the format.
struct Header {
    std::uint32_t byteOrder, type, typeSize, format, internalFormat, baseFormat;
    std::uint32_t width, height, depth, arrayElements, faces, levels, keyValueBytes;
};

struct Kind {
    std::uint32_t type, format;  // OpenGL's numbers; 0 in compressed files, which have an internalFormat
    PixelFormat pixels;
    int bytesPerPixel;
};
constexpr Kind KINDS[] = {
    {0x1401, 0x1908, PixelFormat::rgba8888, 4},
    {0x8033, 0x1908, PixelFormat::rgba4444, 2},
    {0x8363, 0x1907, PixelFormat::rgb565, 2},
};
constexpr std::uint32_t ETC1 = 0x8D64, ETC2 = 0x9274;  // ETC2 can also read ETC1

[[noreturn]] void failFile(std::string_view why) {
    fail(error::BAD_PICTURE, "unusable ktx file: " + std::string(why));
}

// Copies the bytes because the position may not be aligned for a 32-bit number. The caller makes
// sure that four bytes are there.
std::uint32_t numberAt(ByteView file, std::size_t at) {
    std::uint32_t number;
    std::memcpy(&number, &file[at], sizeof number);
    return number;
}

}  // namespace

bool isKtx(ByteView file) {
    return asText(file).starts_with(IDENTIFIER);
}

Pixels readKtx(ByteView file) {
    // 12 bytes of identifier and 13 numbers of 4 bytes make 64.
    constexpr std::size_t START = IDENTIFIER.size() + sizeof(Header);
    Header header;
    if (!isKtx(file) || file.size() < START) failFile("cut off");
    std::memcpy(&header, &file[IDENTIFIER.size()], sizeof header);
    if (header.byteOrder != OUR_BYTE_ORDER) failFile("foreign byte order");
    if (header.depth > 1 || header.arrayElements || header.faces != 1) failFile("not a single picture");
    checkPictureSize(header.width, header.height);
    // The file has at least START bytes here, so the subtraction cannot wrap around, whereas
    // adding to a huge keyValueBytes could.
    if (header.keyValueBytes > file.size() - START) failFile("cut off");
    ByteView rest = file.subspan(START + header.keyValueBytes);
    if (rest.size() < 4) failFile("cut off");

    Pixels pixels{int(header.width), int(header.height), PixelFormat::etc1, {}};
    std::size_t rowSize, storedRowSize, rows;
    if (!header.type) {
        if (header.internalFormat != ETC1 && header.internalFormat != ETC2) failFile("unknown compression");
        // Compressed data consists of blocks of 4 x 4 pixels with 8 bytes each, and partial blocks
        // are stored in full. A picture of 10 x 5 has 3 blocks in a row, so 24 bytes, and 2 rows.
        rowSize = storedRowSize = (header.width + 3) / 4 * 8;
        rows = (header.height + 3) / 4;
    } else {
        auto kind = std::find_if(std::begin(KINDS), std::end(KINDS), [&](const Kind& kind) {
            return kind.type == header.type && kind.format == header.format;
        });
        if (kind == std::end(KINDS)) failFile("unknown pixels");
        pixels.format = kind->pixels;
        rowSize = std::size_t(header.width) * kind->bytesPerPixel;
        // Uncompressed rows are padded to a multiple of 4 bytes: 3 pixels of rgb565 take 6 bytes
        // but are stored as 8.
        storedRowSize = (rowSize + 3) / 4 * 4;
        rows = header.height;
    }
    std::size_t size = numberAt(rest, 0);
    rest = rest.subspan(4);
    if (size != storedRowSize * rows || rest.size() < size) failFile("wrong length");
    pixels.bytes.reserve(rowSize * rows);
    // Copies row by row to leave out the padding. Compressed rows have none, so there both sizes
    // are equal.
    for (std::size_t row = 0; row < rows; ++row) {
        auto start = rest.begin() + row * storedRowSize;
        pixels.bytes.insert(pixels.bytes.end(), start, start + rowSize);
    }
    return pixels;
}

}  // namespace rt
