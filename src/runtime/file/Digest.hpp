#pragma once
#include <sodium/crypto_hash_sha256.h>

#include <array>
#include <bit>
#include <cstdint>
#include <string>

#include "runtime/file/File.hpp"

// Digests of bytes, which may be added in several parts: Sha1 sha; sha.add(...); sha.finish()

namespace rt {

// The common part of MD5 and SHA-1: a state of up to five words, which is mixed with one block of 16 words at a time.
class BlockDigest {
public:
    void add(ByteView bytes);
    Bytes finish();

protected:
    BlockDigest(std::endian order, int words) : _order(order), _words(words) {}
    virtual ~BlockDigest() = default;
    virtual void mix(const std::uint32_t (&block)[16]) = 0;

    std::array<std::uint32_t, 5> _state{0x67452301, 0xEFCDAB89, 0x98BADCFE, 0x10325476, 0xC3D2E1F0};

private:
    void take(const std::uint8_t* block);

    const std::endian _order;
    const int _words;
    std::uint64_t _length = 0;
    std::array<std::uint8_t, 64> _waiting;
};

class Md5 final : public BlockDigest {
public:
    Md5() : BlockDigest(std::endian::little, 4) {}

private:
    void mix(const std::uint32_t (&block)[16]) override;
};

class Sha1 final : public BlockDigest {
public:
    Sha1() : BlockDigest(std::endian::big, 5) {}

private:
    void mix(const std::uint32_t (&block)[16]) override;
};

class Sha256 {
public:
    Sha256() { crypto_hash_sha256_init(&_state); }
    void add(ByteView bytes) { crypto_hash_sha256_update(&_state, bytes.data(), bytes.size()); }
    Bytes finish();

private:
    crypto_hash_sha256_state _state;
};

template <class Digest>
Bytes digestOf(ByteView bytes) {
    Digest digest;
    digest.add(bytes);
    return digest.finish();
}

template <class Digest>
Result<Bytes> digestOf(const Path& file) {
    Digest digest;
    if (auto failure = file::readParts(file, [&](ByteView part) { digest.add(part); })) return *failure;
    return digest.finish();
}

namespace file {

// Checks the SHA-1 digest of every file in a list. Each line of the list has 40 hexadecimal digits, two spaces, and
// the path of a file below `root`.
Failure checkDigests(const Path& list, const Path& root);

}  // namespace file

}  // namespace rt
