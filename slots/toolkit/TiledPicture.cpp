#include "slots/toolkit/TiledPicture.hpp"

#include "runtime/display/RenderTexture.hpp"

namespace slots {

rt::Texture composeTiles(const TileTextureData& picture, const FindTile& find) {
    const rt::Size cell = picture.tileSize;
    const int across = int(std::ceil(picture.textureSize.width / cell.width));
    std::vector<std::pair<rt::Texture, rt::Point>> tiles;
    for (const Tile& tile : picture.tileData)
        tiles.push_back(
            {find(tile.idx), {tile.offset % across * cell.width, tile.offset / across * cell.height}});

    auto canvas = rt::make<rt::RenderTexture>(picture.textureSize);
    canvas->compose([canvas = canvas.get(), tiles = std::move(tiles)] {
        for (const auto& [tile, position] : tiles) canvas->draw(tile, position);
    });
    return canvas->texture();
}

}  // namespace slots
