#pragma once
#include "features/lobby/LobbyPictures.hpp"
#include "features/lobby/screen/Tiles.hpp"
#include "runtime/display/ScrollView.hpp"

namespace kelo {

// Shows all tiles side by side: in one row on phones, in two on tablets, where tall tiles take both rows and wide ones
// two columns. Only tiles that are in sight or close to it have a view.
class LobbyList final : public rt::ScrollView {
public:
    LobbyList(const CompatibleAssetsManager& assets, rt::Size size, bool useGameControl);
    void init() override;

    // Messages stand together, near the start. The scroll position stays the same.
    void setLobbyIcons(const List<SlotLobbyItemModel>& slots, const List<ILobbyItemModel>& messages);
    void redrawIcon(const Ref<ILobbyItemModel>& item);
    // Opens the locks of machines that have been unlocked meanwhile. If it may move, the list first scrolls to the
    // last of these machines.
    void showUnlockedSlots(bool mayMove);
    void setScrollPosition(double position);
    void returnToStart();

    // Makes a second tile for a hint, of the first machine that every player can open. Its position is that of the
    // first tile on the stage. The list scrolls if there isn't enough room to the right of it. Null: no such machine.
    Ref<LobbyListRenderer> liftFirstPlayable(double room);

    rt::Signal<Ref<ILobbyItemModel>> sigItemTouched, sigPictureDamaged;
    rt::Signal<bool> sigPositionReset;  // whether the list is at its start now

private:
    struct Place {
        Ref<ILobbyItemModel> item;
        rt::Rect area;
        Ref<LobbyListRenderer> tile;
    };
    double contentLength() const override { return _length; }
    void arrange(const std::vector<Ref<ILobbyItemModel>>& items);
    void showTilesInSight();
    Ref<LobbyListRenderer> tileOf(const Place& place);
    bool isInSight(const Place& place) const;
    void unlockSlots();
    void checkPosition();
    const rt::Rect& pictureOf(LobbySkinStyleSize size) const;

    const CompatibleAssetsManager& _assets;
    const bool _useGameControl;
    const LobbyFileUtils _pictures;
    std::vector<Place> _places;
    rt::Signal<Ref<ILobbyItemModel>> _sigIconChanged;  // for the tile that liftFirstPlayable() has made
    double _length = 0;
    bool _isAtStart = true;
};

class LobbyListMediator final : public rt::Mediator {
public:
    static constexpr const char* NAME = "com.kelo.mobile.slots.nox.view.screen.lobby.list.LobbyListMediator";
    explicit LobbyListMediator(Ref<LobbyList> list);
    void onRegister() override;
    void showHint();  // to a new player, once all startup items have been shown

private:
    void drawTiles();
    void redraw(const Ref<ILobbyItemModel>& item) { _list->redrawIcon(item); }
    void select(const Ref<ILobbyItemModel>& item);
    void returnToStart();
    void tellPosition(bool isAtStart);

    const Ref<LobbyList> _list;
    bool _hasSettled = false;  // the player has had time to see the tiles as they were before
};

}  // namespace kelo
