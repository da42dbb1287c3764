#include "slots/toolkit/TiledPicture.hpp"

#include "runtime/display/RenderTexture.hpp"

namespace slots {

rt::Texture composeTiles(const TileTextureData& picture, const FindTile& find) {
    const rt::Size cell = picture.tileSize, size = picture.textureSize;
    for (const double side : {cell.width, cell.height, size.width, size.height})
        if (!(side > 0)) rt::fail(0, "The picture " + picture.textureID + " and its tiles need sizes");
    const int across = int(std::ceil(size.width / cell.width));
    std::vector<std::pair<rt::Texture, rt::Point>> tiles;
    for (const Tile& tile : picture.tileData)
        tiles.push_back(
            {find(tile.idx), {tile.offset % across * cell.width, tile.offset / across * cell.height}});

    auto canvas = rt::make<rt::RenderTexture>(size);
    canvas->compose([canvas = canvas.get(), tiles = std::move(tiles)] {
        for (const auto& [tile, position] : tiles) canvas->draw(tile, position);
    });
    return canvas->texture();
}

// ---- TiledTextureAtlas

rt::Texture TiledTextureAtlas::getTextureByID(std::string_view id) {
    const auto picture =
        std::find_if(_pictures.begin(), _pictures.end(), [&](auto& known) { return known.textureID == id; });
    return getTextureByIndex(std::size_t(picture - _pictures.begin()));
}

rt::Texture TiledTextureAtlas::getTextureByIndex(std::size_t index) {
    if (index >= _pictures.size()) return {};
    if (!_textures[index]) _textures[index] = composeTiles(_pictures[index], _find);
    return _textures[index];
}

Textures TiledTextureAtlas::getTextures() {
    for (std::size_t index = 0; index < _pictures.size(); ++index) getTextureByIndex(index);
    return _textures;
}

// ---- Two pictures

rt::Texture combineTextures(const rt::Texture& below, const rt::Texture& above, rt::Point belowAt,
                            rt::Point aboveAt) {
    auto canvas = rt::make<rt::RenderTexture>(
        rt::Size{std::max(belowAt.x + below.width(), aboveAt.x + above.width()),
                 std::max(belowAt.y + below.height(), aboveAt.y + above.height())});
    canvas->compose([=, canvas = canvas.get()] {
        canvas->draw(below, belowAt);
        canvas->draw(above, aboveAt);
    });
    return canvas->texture();
}

}  // namespace slots
