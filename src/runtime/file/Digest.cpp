/*
 * Computes MD5, SHA-1 and SHA-256 digests, and checks files against a list of SHA-1 digests.
 * BlockDigest cuts its input into blocks of 64 bytes and hands them as 16 words to mix(), which
 * updates _state; Sha256 leaves this work to libsodium. finish() changes the state, so an object
 * serves for one digest.
 */
#include "runtime/file/Digest.hpp"

#include <algorithm>
#include <cstring>

#include "runtime/file/Encoding.hpp"

namespace rt {

namespace {

std::uint32_t inOrder(std::endian order, std::uint32_t word) {
    return order == std::endian::native ? word : __builtin_bswap32(word);
}

}  // namespace

// ---- Blocks

void BlockDigest::add(ByteView bytes) {
    // _waiting holds the bytes that do not fill a block yet. With 60 waiting and 10 added, 4
    // complete the block, which take() consumes, and the other 6 become the new waiting bytes.
    std::size_t waiting = _length % 64;
    _length += bytes.size();
    if (waiting) {
        std::size_t count = std::min(64 - waiting, bytes.size());
        std::copy_n(bytes.begin(), count, _waiting.begin() + waiting);
        bytes = bytes.subspan(count);
        if (waiting + count < 64) return;
        take(_waiting.data());
    }
    for (; bytes.size() >= 64; bytes = bytes.subspan(64)) take(bytes.data());
    std::copy(bytes.begin(), bytes.end(), _waiting.begin());
}

void BlockDigest::take(const std::uint8_t* bytes) {
    std::uint32_t block[16];
    std::memcpy(block, bytes, sizeof block);
    for (std::uint32_t& word : block) word = inOrder(_order, word);
    mix(block);
}

// The last byte is followed by a one bit, zeros up to the end of a block, and the length in bits.
Bytes BlockDigest::finish() {
    std::uint64_t bits = _length * 8;
    // The total becomes a multiple of 64. After 3 bytes, `end` has 1 + 116 % 64 = 53 bytes, and 3
    // + 53 + 8 = 64. After 56 bytes the length no longer fits into the block, so 64 + 8 bytes
    // follow and fill a second one.
    Bytes end(1 + (119 - _length % 64) % 64);
    end[0] = 0x80;
    for (int i = 0; i < 8; ++i)
        end.push_back(std::uint8_t(bits >> 8 * (_order == std::endian::big ? 7 - i : i)));
    add(end);
    for (std::uint32_t& word : _state) word = inOrder(_order, word);
    Bytes result(std::size_t(_words) * 4);
    std::memcpy(result.data(), _state.data(), result.size());
    return result;
}

// ---- The algorithms

void Md5::mix(const std::uint32_t (&block)[16]) {
    static const std::array<std::uint32_t, 64> SINES = [] {
        std::array<std::uint32_t, 64> table;
        for (int i = 0; i < 64; ++i) table[i] = std::uint32_t(std::abs(std::sin(i + 1)) * 4294967296.0);
        return table;
    }();
    constexpr int TURNS[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};
    constexpr int FIRST[4] = {0, 1, 5, 0}, STEP[4] = {1, 5, 3, 7};
    auto [a, b, c, d, unused] = _state;
    for (int i = 0; i < 64; ++i) {
        int round = i / 16;
        std::uint32_t choices[4] = {(b & c) | (~b & d), (d & b) | (~d & c), b ^ c ^ d, c ^ (b | ~d)};
        // In the second round, i = 17 picks block[(1 + 5 * 17) % 16], which is block[6].
        std::uint32_t sum = a + choices[round] + SINES[i] + block[(FIRST[round] + STEP[round] * i) % 16];
        // The words move on by one place: a gets the old d, d the old c, c the old b, and b the
        // old b plus the rotated sum.
        a = std::exchange(d, std::exchange(c, std::exchange(b, b + std::rotl(sum, TURNS[round][i % 4]))));
    }
    const std::uint32_t mixed[] = {a, b, c, d};
    for (int i = 0; i < 4; ++i) _state[i] += mixed[i];
}

void Sha1::mix(const std::uint32_t (&block)[16]) {
    constexpr std::uint32_t ROUNDS[4] = {0x5A827999, 0x6ED9EBA1, 0x8F1BBCDC, 0xCA62C1D6};
    std::uint32_t words[80];
    std::copy_n(block, 16, words);
    for (int i = 16; i < 80; ++i)
        words[i] = std::rotl(words[i - 3] ^ words[i - 8] ^ words[i - 14] ^ words[i - 16], 1);
    auto [a, b, c, d, e] = _state;
    for (int i = 0; i < 80; ++i) {
        int round = i / 20;
        std::uint32_t choices[4] = {(b & c) | (~b & d), b ^ c ^ d, (b & c) | (b & d) | (c & d), b ^ c ^ d};
        std::uint32_t sum = std::rotl(a, 5) + choices[round] + e + ROUNDS[round] + words[i];
        // Evaluated from the inside: a gets sum, b the old a, c the old b rotated by 30, d the old
        // c, and e the old d.
        e = std::exchange(d, std::exchange(c, std::rotl(std::exchange(b, std::exchange(a, sum)), 30)));
    }
    const std::uint32_t mixed[] = {a, b, c, d, e};
    for (int i = 0; i < 5; ++i) _state[i] += mixed[i];
}

Bytes Sha256::finish() {
    Bytes result(crypto_hash_sha256_BYTES);
    crypto_hash_sha256_final(&_state, result.data());
    return result;
}

// ---- Lists of digests

file::Failure file::checkDigests(const Path& list, const Path& root) {
    constexpr std::size_t DIGITS = 40;
    Result<Bytes> content = read(list, 64 << 20);
    if (!content) return content.error();
    std::string_view rest = asText(*content);
    // Otherwise an empty list would pass as a success without a single file being checked.
    if (rest.empty()) return Error(0, list.text() + " is empty");
    while (!rest.empty()) {
        std::string_view line = rest.substr(0, rest.find('\n'));
        // The last line may lack a line break, and removing more than is left would be undefined.
        rest.remove_prefix(std::min(line.size() + 1, rest.size()));
        std::optional<Path> path;
        if (line.size() > DIGITS && line.substr(DIGITS, 2) == "  ")
            path = root.below(line.substr(DIGITS + 2));
        if (!path || hasLink(root, *path)) return Error(0, list.text() + " is damaged");
        Result<Bytes> digest = digestOf<Sha1>(*path);
        if (!digest) return digest.error();
        // Digits that are not hexadecimal give nullopt, which is unequal to the digest and so
        // counts as damage.
        if (*digest != fromHex(line.substr(0, DIGITS))) return Error(0, path->text() + " is damaged");
    }
    return {};
}

}  // namespace rt
