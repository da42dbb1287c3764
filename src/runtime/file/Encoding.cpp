/*
 * Converts bytes to text and back with libsodium, and packs and unpacks them with zlib. Text that
 * cannot be decoded gives nullopt, and bad packed data an Error.
 */
#include "runtime/file/Encoding.hpp"

#include <sodium.h>
#include <zlib.h>

#include <algorithm>

namespace rt {

std::string hex(ByteView bytes) {
    // sodium_bin2hex() also writes a final zero: 2 bytes need 5 places, of which 4 remain.
    std::string text(bytes.size() * 2 + 1, '\0');
    sodium_bin2hex(text.data(), text.size(), bytes.data(), bytes.size());
    text.pop_back();
    return text;
}

std::optional<Bytes> fromHex(std::string_view text) {
    if (text.empty()) return Bytes();
    Bytes bytes(text.size() / 2);
    // Without an end pointer, sodium_hex2bin() fails unless it can use the whole text.
    if (text.size() % 2 ||
        sodium_hex2bin(bytes.data(), bytes.size(), text.data(), text.size(), nullptr, nullptr, nullptr) != 0)
        return {};
    return bytes;
}

std::string newId() {
    std::uint8_t bytes[16];
    randombytes_buf(bytes, sizeof bytes);
    return hex(bytes);
}

std::string toBase64(ByteView bytes) {
    constexpr int VARIANT = sodium_base64_VARIANT_ORIGINAL;
    std::string text(sodium_base64_encoded_len(bytes.size(), VARIANT), '\0');
    sodium_bin2base64(text.data(), text.size(), bytes.data(), bytes.size(), VARIANT);
    text.pop_back();
    return text;
}

std::optional<Bytes> fromBase64(std::string_view text) {
    // An upper limit, which is cut to the real size below: 8 characters reserve 9 bytes for at
    // most 6.
    Bytes bytes(text.size() / 4 * 3 + 3);
    std::size_t size = 0;
    if (sodium_base642bin(bytes.data(), bytes.size(), text.data(), text.size(), "\r\n", &size, nullptr,
                          sodium_base64_VARIANT_ORIGINAL) != 0)
        return {};
    bytes.resize(size);
    return bytes;
}

Bytes deflated(ByteView bytes) {
    uLongf size = compressBound(bytes.size());
    Bytes packed(size);
    if (compress2(packed.data(), &size, bytes.data(), bytes.size(), Z_BEST_COMPRESSION) != Z_OK)
        throw std::bad_alloc();
    packed.resize(size);
    return packed;
}

Result<Bytes> inflated(ByteView bytes, std::size_t atMost) {
    constexpr std::size_t PART = 64 * 1024;
    z_stream stream{};
    stream.next_in = const_cast<Bytef*>(bytes.data());
    stream.avail_in = uInt(bytes.size());
    if (inflateInit(&stream) != Z_OK) throw std::bad_alloc();
    Bytes content;
    int state = Z_OK;
    // Grows by one part, then cuts off what inflate() left unused. Passing atMost ends the loop,
    // so the excess is at most one part. Input that stops too early makes inflate() return
    // Z_BUF_ERROR, which ends the loop too.
    while (state == Z_OK && content.size() <= atMost) {
        content.resize(content.size() + PART);
        stream.next_out = content.data() + content.size() - PART;
        stream.avail_out = PART;
        state = inflate(&stream, Z_NO_FLUSH);
        content.resize(content.size() - stream.avail_out);
    }
    inflateEnd(&stream);
    // Tested before the state, which may still be Z_OK when the limit has ended the loop.
    if (content.size() > atMost) return Error(0, "Packed data holds more than expected");
    if (state != Z_STREAM_END) return Error(0, "Packed data is damaged");
    return content;
}

}  // namespace rt
