#pragma once
#include "features/lobby/LobbyItems.hpp"
#include "features/lobby/screen/TileParts.hpp"
#include "shell/widgets/Pictures.hpp"

// The views of the lobby's tiles. A tile counts as large as its frame, even if parts of it stick out.

namespace kelo {

// A framed picture that moves a little while it is pressed.
class LobbyListRenderer : public BaseComponent, public Skinned {
public:
    LobbyListRenderer(const CompatibleAssetsManager& assets, Ref<ILobbyItemModel> item, rt::Size picture)
        : BaseComponent(assets), _item(std::move(item)), _pictureSize(picture) {}
    void init() override;
    rt::Rect localBounds() const override { return {0, 0, _frame.width, _frame.height}; }

    const Ref<ILobbyItemModel>& listItemModel() const { return _item; }
    // Takes a newer model of the same item. Returns false if that looks different and needs a new tile.
    virtual bool setListItem(const Ref<ILobbyItemModel>& item);
    virtual void redraw();  // shows what has changed in the model

    rt::Signal<> sigSelected, sigPictureDamaged;

    rt::Point iconOffsetTop, iconOffsetBottom;  // how far the frame reaches beyond the picture

protected:
    virtual LobbySkinStyleColour colour() const { return LobbySkinStyleColour::GOLD; }
    void shade(std::uint32_t colour, double alpha);  // lays a colour over the picture

    Ref<ILobbyItemModel> _item;
    rt::Size _frame;
    rt::Ref<rt::Image> _shade;
    const rt::Size _pictureSize;

private:
    void sink(bool isPressed);

    rt::Ref<LatePicture> _picture;
    rt::Ref<rt::PointerTracker> _finger;
};

// The tile of a machine. A ribbon tells what is special about it, and flags tell what it pays more. There is a lock
// until the player reaches its level, and a bar for its download. On a pop-up the tile shows only the lock.
class SlotLobbyListRenderer final : public LobbyListRenderer {
public:
    SlotLobbyListRenderer(const CompatibleAssetsManager& assets, const Ref<SlotLobbyItemModel>& item,
                          rt::Size picture, bool useGameControl = false, bool isForOverlay = false)
        : LobbyListRenderer(assets, item, picture),
          _slotItem(item),
          _metaData(item->slot->metaDataObject),
          _useGameControl(useGameControl),
          _isForOverlay(isForOverlay) {}
    void init() override;
    bool setListItem(const Ref<ILobbyItemModel>& item) override;
    void redraw() override;

    const Ref<IMobileSlotModel>& slotModel() const { return _slotItem->slot; }
    void unlock();

    int ribbonY = 0, progressBarOffsetY = 0;  // from the frame's upper and its lower edge
    rt::Point flagOffset;                     // from its upper right corner
    int flagYUnderRibbon = 0;
    double flagScale = 1;  // on all but large tiles
    double lockY = 0;      // a part of the frame's height

private:
    LobbySkinStyleColour colour() const override;
    std::string ribbonText() const;
    void addRibbon(const std::string& text);
    void addFlags();
    void addLock();
    void addBar();

    Ref<SlotLobbyItemModel> _slotItem;
    const Ref<LobbyMetaDataSlotSkin> _metaData;  // from which the tile was drawn
    const bool _useGameControl, _isForOverlay;
    rt::Ref<LobbyItemTopFlagPanel> _ribbon;
    rt::Ref<LockedHeader> _lock;
    rt::Ref<SlotIconProgressBar> _bar;
    bool _isLocked = false, _isReady = false;  // what the tile shows now
};

}  // namespace kelo
