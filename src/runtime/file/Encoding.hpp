#pragma once
#include <optional>
#include <string>

#include "runtime/object/Result.hpp"
#include "runtime/value/Bytes.hpp"

namespace rt {

std::string hex(ByteView bytes);  // in lower case
std::optional<Bytes> fromHex(std::string_view text);
std::string newId();  // 32 random hex digits that nobody can guess

std::string toBase64(ByteView bytes);
std::optional<Bytes> fromBase64(std::string_view text);  // the text may contain line breaks

Bytes deflated(ByteView bytes);  // in zlib's format, with a header and a checksum
Result<Bytes> inflated(ByteView bytes, std::size_t atMost = 64 << 20);

}  // namespace rt
