#include "shell/screen/Background.hpp"

#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/notes/LobbyNotes.hpp"
#include "common/notes/LoginNotes.hpp"
#include "shell/skin/SkinMap.hpp"
#include "shell/skin/Splash.hpp"
#include "texture_ids.hpp"

namespace kelo {

using namespace rt;

ApplicationBackground::ApplicationBackground(Ref<Assets> assets, Size size)
    : _assets(std::move(assets)), _size(size) {
    build();
}

// Each brand has its own colours, and its own pictures in the same places.
void ApplicationBackground::build() {
    constexpr std::uint32_t NIGHT = 0x0E1E72, BRISA = 0x912926;
    const SkinType brand = SkinMap::skinType();
    _colour = add(make<Image>(_size, brand == SkinType::BRISA ? BRISA : ColorId::LIGHT_BLUE));
    if (brand == SkinType::NIGHTWHIRL) {  // fades to black in the upper half
        _colour->setColour(ColorId::BLACK);
        _colour = add(make<Image>(Size{_size.width, _size.height / 2}, NIGHT));
        for (Corner corner : {Corner::bottomLeft, Corner::bottomRight})
            _colour->setCorner(corner, ColorId::BLACK);
    }
    drawTiles(_assets->texture(TextureId::BACKGROUND_TILE));
    bool hasGradient = brand == SkinType::NOX;
    _picture = add(make<Image>(_assets->texture(hasGradient ? TextureId::BACKGROUND_GREYSCALE_GRADIENT_BOTTOM
                                                            : TextureId::SPLASH_SCREEN_BACKGROUND)));
    _picture->setWidth(_size.width);
    if (!hasGradient) _picture->setHeight(_size.height);
    _picture->setY(_size.height - _picture->height());
}

void ApplicationBackground::drawTiles(const Texture& tile) {
    if (!tile) return;
    if (_tiles) _tiles->close();
    _tiles = make<Image>(tile);
    addAt(*_tiles, indexOf(_scene ? *_scene : *_colour) + 1);
    _tiles->setCoordinates({0, 0, _size.width / tile.width(), _size.height / tile.height()});
    _tiles->setScaleX(_size.width / _tiles->localBounds().width);
    _tiles->setScaleY(_size.height / _tiles->localBounds().height);
}

void ApplicationBackground::reachedLobby() {
    if (SkinMap::skinType() == SkinType::NOX) return;
    _picture->setVisible(false);
    const Texture scene = _assets->texture(TextureId::LOBBY_SCENE);
    if (SkinMap::skinType() != SkinType::BRISA || !scene || _scene) return;
    _scene = make<Image>(scene);
    addAt(*_scene, indexOf(*_colour) + 1);
    _scene->setWidth(_size.width);
    _scene->setHeight(_size.height);
}

void ApplicationBackground::leftLobby() {
    _tile = nullptr;
    for (const Ref<Node>& layer : std::vector(children())) layer->close();
    _tiles = _scene = nullptr;
    build();
}

void ApplicationBackground::changeBackgroundColour(std::uint32_t rgb) {
    if (SkinMap::skinType() == SkinType::NOX) _colour->setColour(rgb);
}

void ApplicationBackground::loadBackgroundTile(const std::string& address) {
    _tile = nullptr;
    if (address.empty()) return drawTiles(_assets->texture(TextureId::BACKGROUND_TILE));
    _tile = Pictures::get(address, PictureUse::tiled);
    if (_tile->isHere()) return drawTiles(_tile->texture());
    _tile->sigHere.once(this, [this] {
        if (_tile) drawTiles(_tile->texture());  // null: the player has just left the lobby
    });
    _tile->sigFailed.once(
        this, [] { logger<ApplicationBackground>().error("Failed to load Bg Tile. NoxBackground."); });
}

// ---- Its mediator

NoxBackgroundMediator::NoxBackgroundMediator(Ref<ApplicationBackground> background)
    : Mediator("NoxBackgroundMediator"), _background(std::move(background)) {
    on(NotesViewState::SET_STATE, &NoxBackgroundMediator::setState);
    on(NotesSlots::SLOT_PERFORMED_HANDSHAKE, &NoxBackgroundMediator::hide);
    on(NotesSlots::DISPOSE_ACTIVE_SLOT, &NoxBackgroundMediator::show);
    on(NotesFacebook::FACEBOOK_CONNECT_FROM_GUEST, &NoxBackgroundMediator::leftLobby);
    on(NotesFacebook::FACEBOOK_LOGOUT, &NoxBackgroundMediator::leftLobby);
    on(NotesHollin::HOLLIN_CONNECT_FROM_GUEST, &NoxBackgroundMediator::leftLobby);
    on(NotesHollin::HOLLIN_LOGOUT, &NoxBackgroundMediator::leftLobby);
    on(NotesGuest::GUEST_LOGOUT, &NoxBackgroundMediator::leftLobby);
    on(NotesBackground::UPDATE_BACKGROUND_COLOUR, &NoxBackgroundMediator::changeColour);
    on(NotesBackground::UPDATE_BACKGROUND_TILE, &NoxBackgroundMediator::loadTile);
}

void NoxBackgroundMediator::setState(GameState state) {
    switch (state) {
        case GameState::LOBBY:
        case GameState::TOURNAMENTS:
        case GameState::PAYING: return _background->reachedLobby();
        case GameState::PLAYING_SLOT:
        case GameState::PLAYING_TESSEL_SLOT: return _background->leftLobby();
        default: return;
    }
}

}  // namespace kelo
