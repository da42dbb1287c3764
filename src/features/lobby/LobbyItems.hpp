#pragma once
#include "common/contracts/Q9Error.hpp"
#include "model/machines/Slots.hpp"
#include "model/offers/MOTD.hpp"
#include "shell/widgets/Pictures.hpp"

// The models of the lobby's tiles. All are created anew whenever a machine, the player's rights or the screen changes.
// Only downloads (of the machine or its picture) change a model in place, and REDRAW_LOBBY_ICON announces that.

namespace kelo {

class ILobbyItemModel : public rt::Object {
public:
    explicit ILobbyItemModel(LobbySkinStyleSize size) : size(size) {}
    virtual const std::string& id() const = 0;

    const LobbySkinStyleSize size;
    std::optional<PictureSource> picture;  // in the tile's size; unset until it is loaded
    rt::Signal<> sigPicture;  // the picture is loaded; for tiles on pop-ups, which the lobby doesn't redraw
};

class SlotLobbyItemModel final : public ILobbyItemModel {
public:
    struct Marks {
        bool isNew = false, isLevelLocked = false, isP2PLocked = false, isComingSoonLocked = false,
             isHighRoller = false, isSeasonal = false;
        bool isPurchasable = false;  // the player can pay now to remove the lock
        bool operator==(const Marks&) const = default;
    };
    SlotLobbyItemModel(Ref<IMobileSlotModel> slot, LobbySkinStyleSize size, Marks marks)
        : ILobbyItemModel(size), slot(std::move(slot)), marks(marks) {}
    const std::string& id() const override { return slot->id(); }
    bool isLocked() const { return marks.isLevelLocked || marks.isP2PLocked || marks.isComingSoonLocked; }

    const Ref<IMobileSlotModel> slot;
    const Marks marks;

    // The machine's download
    bool isQueuedToLoad = false;  // it waits or is running
    int loadProgress = 0;         // percent
    bool isProcessing = false;    // the files have arrived and are being unpacked and checked
    Ref<Q9Error> loadError;       // of the last download; null: it didn't fail
};

// A message of the day. Only tablets show these tiles, which are as tall as a column.
class MotdLobbyItemModel final : public ILobbyItemModel {
public:
    explicit MotdLobbyItemModel(const Ref<IControlMessage>& message)
        : ILobbyItemModel(LobbySkinStyleSize::TOWER), message(message), _id(message->getHash()) {}
    const std::string& id() const override { return _id; }

    const Ref<IControlMessage> message;

private:
    const std::string _id;
};

class LobbyIconsProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "LobbyIconsProxy";

    void setLobbyItems(List<SlotLobbyItemModel> slots, List<ILobbyItemModel> messages);  // announces them
    const List<SlotLobbyItemModel>& slotLobbyItems() const { return _slots; }
    const List<ILobbyItemModel>& motdLobbyItems() const { return _messages; }
    // The current model, or null.
    Ref<ILobbyItemModel> getLobbyModelById(std::string_view id) const;
    Ref<SlotLobbyItemModel> getSlotItem(std::string_view slotId) const;

    double currentLobbyPosition = 0;  // where the list was scrolled to, for the next visit

private:
    List<SlotLobbyItemModel> _slots;
    List<ILobbyItemModel> _messages;
};

}  // namespace kelo
