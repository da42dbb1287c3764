#pragma once
#include "runtime/display/Assets.hpp"
#include "runtime/display/Image.hpp"
#include "shell/screen/ViewState.hpp"
#include "shell/widgets/Pictures.hpp"

namespace kelo {

// What lies behind everything: the brand's colour and a pattern of tiles, which the lobby's metadata may change, and a
// picture until the player has reached the lobby, which may have a scene below its tiles.
class ApplicationBackground final : public rt::Container {
public:
    ApplicationBackground(rt::Ref<rt::Assets> assets, rt::Size size);

    void reachedLobby();
    void leftLobby();  // back to how it began
    void changeBackgroundColour(std::uint32_t rgb);
    void loadBackgroundTile(const std::string& address);  // none: the brand's own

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
