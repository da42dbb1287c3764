#pragma once
#include "runtime/display/Texture.hpp"

namespace rt {

// Container files (KTX 1) of pictures as the GPU takes them, in each PixelFormat with colours. Our packer has already
// multiplied their colours by alpha. Damaged files fail with error::BAD_PICTURE.
bool isKtx(ByteView file);
Pixels readKtx(ByteView file);

// A picture that stays packed on the GPU. Nothing else can unpack it.
class CompressedPicture final : public TextureData {
public:
    using TextureData::TextureData;
};

}  // namespace rt
