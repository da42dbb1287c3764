#pragma once
#include "runtime/display/Texture.hpp"

namespace rt {

// Decodes a file by its content: png, jpg, gif (the first picture of it) or ktx. Unusable or too large ones fail with
// error::BAD_PICTURE, before memory is taken for them. Free of the GPU, so workers may call it.
Pixels decodePicture(ByteView file);

Bytes encodePicture(const Pixels& pixels);  // as png

// Fails unless a picture of this size may be decoded at all.
void checkPictureSize(std::uint64_t width, std::uint64_t height);

}  // namespace rt
