#pragma once
#include <functional>
#include <string>
#include <vector>

#include "runtime/display/Texture.hpp"

namespace slots {

struct Tile {
    int offset = 0;   // of its cell, row by row from the top left
    std::string idx;  // its picture
};

// A picture that is put together from tiles, so that what repeats is stored once. Later tiles cover earlier ones.
struct TileTextureData {
    std::string textureID;
    rt::Size textureSize, tileSize;
    std::vector<Tile> tileData;
};

using FindTile = std::function<rt::Texture(const std::string& idx)>;
rt::Texture composeTiles(const TileTextureData& picture, const FindTile& find);

}  // namespace slots
