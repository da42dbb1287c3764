#pragma once
#include "runtime/display/Texture.hpp"

namespace rt {

// Decodes a png, jpg, gif (only its first picture) or ktx file, and tells them apart by their content. A ktx file
// keeps its own format. Unusable and too large pictures fail with error::BAD_PICTURE before memory is allocated for
// them. Workers may call this, because it doesn't use the GPU.
Pixels decodePicture(ByteView file, PixelFormat format = PixelFormat::rgba8888);

// The same without the bytes of the picture. This is very quick for png files.
Pixels measurePicture(ByteView file, PixelFormat format);

Pixels packed(Pixels pixels, PixelFormat format);  // converts rgba8888 to one of the smaller formats

Bytes encodePicture(const Pixels& pixels);  // as png

// Fails when the size is 0 or too large for a picture.
void checkPictureSize(std::uint64_t width, std::uint64_t height);

}  // namespace rt
