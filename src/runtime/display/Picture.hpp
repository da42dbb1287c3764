#pragma once
#include "runtime/display/Texture.hpp"

namespace rt {

// Decodes a file by its content: png, jpg, gif (the first picture of it) or ktx, which has a format of its own. Unusable
// or too large ones fail with error::BAD_PICTURE, before memory is taken for them. Free of the GPU, so workers may call it.
Pixels decodePicture(ByteView file, PixelFormat format = PixelFormat::rgba8888);

Pixels measurePicture(ByteView file,
                      PixelFormat format);  // the same without bytes, which for png takes no time

Pixels packed(Pixels pixels, PixelFormat format);  // from 8 bits a colour into one of the smaller formats

Bytes encodePicture(const Pixels& pixels);  // as png

// Fails unless a picture of this size may be decoded at all.
void checkPictureSize(std::uint64_t width, std::uint64_t height);

}  // namespace rt
