#pragma once
#include <functional>
#include <string>
#include <vector>

#include "runtime/display/Texture.hpp"

// Pictures that are put together from others.

namespace slots {

using Textures = std::vector<rt::Texture>;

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

// The pictures of one set of tiles, each of which is made when it is first wanted.
class TiledTextureAtlas : public rt::Object {
public:
    TiledTextureAtlas(FindTile find, std::vector<TileTextureData> pictures)
        : _find(std::move(find)), _pictures(std::move(pictures)), _textures(_pictures.size()) {}

    rt::Texture getTextureByID(std::string_view id);  // none: there is no such picture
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
