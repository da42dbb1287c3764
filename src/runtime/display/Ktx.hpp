#pragma once
#include "runtime/display/Texture.hpp"

namespace rt {

// Reads KTX 1 files. They contain pictures as the GPU needs them, in any PixelFormat except alpha8. The tool that
// packs our assets has already multiplied their colours by alpha. Damaged files fail with error::BAD_PICTURE.
bool isKtx(ByteView file);
Pixels readKtx(ByteView file);

// A picture that stays compressed on the GPU. Only the GPU can decompress it.
class CompressedPicture final : public TextureData {
public:
    using TextureData::TextureData;
};

}  // namespace rt
