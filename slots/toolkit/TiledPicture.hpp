#pragma once
#include <functional>
#include <string>
#include <vector>

#include "runtime/display/Texture.hpp"

// Pictures that are composed of other pictures.

namespace slots {

using Textures = std::vector<rt::Texture>;

struct Tile {
    int offset = 0;   // number of its cell, row by row from the top left
    std::string idx;  // name of its picture
};

// A picture that is composed of tiles, so that a part that repeats is stored only once. Later tiles cover earlier
// ones.
struct TileTextureData {
    std::string textureID;
    rt::Size textureSize, tileSize;
    std::vector<Tile> tileData;
};

using FindTile = std::function<rt::Texture(const std::string& idx)>;
rt::Texture composeTiles(const TileTextureData& picture, const FindTile& find);

// The pictures that are composed of one set of tiles. Each of them is made when it is first needed.
class TiledTextureAtlas : public rt::Object {
public:
    TiledTextureAtlas(FindTile find, std::vector<TileTextureData> pictures)
        : _find(std::move(find)), _pictures(std::move(pictures)), _textures(_pictures.size()) {}

    rt::Texture getTextureByID(std::string_view id);  // empty if there is no such picture
    rt::Texture getTextureByIndex(std::size_t index);
    Textures getTextures();
    const std::vector<TileTextureData>& pictures() const { return _pictures; }

private:
    const FindTile _find;
    const std::vector<TileTextureData> _pictures;
    Textures _textures;  // those made so far
};

rt::Texture combineTextures(const rt::Texture& below, const rt::Texture& above, rt::Point belowAt = {},
                            rt::Point aboveAt = {});

}  // namespace slots
