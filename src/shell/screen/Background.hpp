#pragma once
#include "runtime/display/Assets.hpp"
#include "runtime/display/Image.hpp"
#include "shell/screen/ViewState.hpp"
#include "shell/widgets/Pictures.hpp"

namespace kelo {

// The background behind all screens: the brand's colour and a pattern of tiles, both of which the lobby's metadata may
// change. There is also a picture until the player reaches the lobby. In the lobby, a scene may lie below the tiles.
class ApplicationBackground final : public rt::Container {
public:
    ApplicationBackground(rt::Ref<rt::Assets> assets, rt::Size size);

    void reachedLobby();
    void leftLobby();  // restores the look from before the lobby
    void changeBackgroundColour(std::uint32_t rgb);
    void loadBackgroundTile(const std::string& address);  // empty: the brand's own tile

private:
    void build();
    void drawTiles(const rt::Texture& tile);

    const rt::Ref<rt::Assets> _assets;
    const rt::Size _size;
    rt::Ref<rt::Image> _colour, _scene, _tiles, _picture;
    rt::Ref<Picture> _tile;  // from the server
};

class NoxBackgroundMediator final : public rt::Mediator {
public:
    explicit NoxBackgroundMediator(rt::Ref<ApplicationBackground> background);

private:
    void setState(GameState state);
    void hide() { _background->setVisible(false); }
    void show() { _background->setVisible(true); }
    void leftLobby() { _background->leftLobby(); }
    void changeColour(std::uint32_t rgb) { _background->changeBackgroundColour(rgb); }
    void loadTile(const std::string& address) { _background->loadBackgroundTile(address); }

    const rt::Ref<ApplicationBackground> _background;
};

}  // namespace kelo
