#pragma once
#include "features/lobby/LobbyPictures.hpp"
#include "features/lobby/screen/Tiles.hpp"
#include "runtime/display/ScrollView.hpp"

namespace kelo {

// All tiles, side by side: in one row on phones, in two on tablets, where tall tiles take both and wide ones two columns.
// Only those in sight or close to it exist as views.
class LobbyList final : public rt::ScrollView {
public:
    LobbyList(const CompatibleAssetsManager& assets, rt::Size size, bool useGameControl);
    void init() override;

    // Messages stand together, near the start. The list stays where it is.
    void setLobbyIcons(const List<SlotLobbyItemModel>& slots, const List<ILobbyItemModel>& messages);
    void redrawIcon(const Ref<ILobbyItemModel>& item);
    // Opens the locks that have become out of date. When it may, it first brings the last of them into sight.
    void showUnlockedSlots(bool mayMove);
    void setScrollPosition(double position);
    void returnToStart();

    // For a hint: a second tile of the first machine that everybody can open, at its place on the stage, with so much room
    // on its right. None: there is no such machine.
    Ref<LobbyListRenderer> liftFirstPlayable(double room);

    rt::Signal<Ref<ILobbyItemModel>> sigItemTouched, sigPictureDamaged;
    rt::Signal<bool> sigPositionReset;  // whether it stands at its start now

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
    rt::Signal<Ref<ILobbyItemModel>> _sigIconChanged;  // for a tile that was lifted
    double _length = 0;
    bool _isAtStart = true;
};

class LobbyListMediator final : public rt::Mediator {
public:
    static constexpr const char* NAME = "com.kelo.mobile.slots.nox.view.screen.lobby.list.LobbyListMediator";
    explicit LobbyListMediator(Ref<LobbyList> list);
    void onRegister() override;
    void showHint();  // to a new player whom nothing greets any more

private:
    void drawTiles();
    void redraw(const Ref<ILobbyItemModel>& item) { _list->redrawIcon(item); }
    void select(const Ref<ILobbyItemModel>& item);
    void removePicture(const Ref<ILobbyItemModel>& item);
    void returnToStart();
    void tellPosition(bool isAtStart);

    const Ref<LobbyList> _list;
    bool _hasSettled = false;  // the player has seen how it was before
};

}  // namespace kelo
