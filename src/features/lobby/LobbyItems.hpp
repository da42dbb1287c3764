#pragma once
#include "common/contracts/Q9Error.hpp"
#include "model/machines/Slots.hpp"
#include "model/offers/MOTD.hpp"
#include "shell/widgets/Pictures.hpp"

// The lobby's tiles, as their views draw them. All are made anew whenever a machine, the player's rights or the screen
// changes; what happens to a download meanwhile changes them in place, and REDRAW_LOBBY_ICON tells of it.

namespace kelo {

class ILobbyItemModel : public rt::Object {
public:
    explicit ILobbyItemModel(LobbySkinStyleSize size) : size(size) {}
    virtual const std::string& id() const = 0;

    const LobbySkinStyleSize size;
    std::optional<PictureSource> picture;  // of the tile's size; none until it is there
    rt::Signal<> sigPicture;  // it has come; for tiles on pop-ups, which the lobby doesn't redraw
};

class SlotLobbyItemModel final : public ILobbyItemModel {
public:
    struct Marks {
        bool isNew = false, isLevelLocked = false, isP2PLocked = false, isComingSoonLocked = false,
             isHighRoller = false, isSeasonal = false;
        bool isPurchasable = false;  // the lock of its level can be bought off now
        bool operator==(const Marks&) const = default;
    };
    SlotLobbyItemModel(Ref<IMobileSlotModel> slot, LobbySkinStyleSize size, Marks marks)
        : ILobbyItemModel(size), slot(std::move(slot)), marks(marks) {}
    const std::string& id() const override { return slot->id(); }
    bool isLocked() const { return marks.isLevelLocked || marks.isP2PLocked || marks.isComingSoonLocked; }

    const Ref<IMobileSlotModel> slot;
    const Marks marks;

    // Its download
    bool isQueuedToLoad = false;  // waiting or under way
    int loadProgress = 0;         // percent
    bool isProcessing = false;    // it has arrived and is being unpacked and checked
    Ref<Q9Error> loadError;       // of the last one
};

// On tablets, as tall as a column.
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
    Ref<ILobbyItemModel> getLobbyModelById(
        std::string_view id) const;  // the current one; none: there is no such
    Ref<SlotLobbyItemModel> getSlotItem(std::string_view slotId) const;

    double currentLobbyPosition = 0;  // of the scrolled list, for the next visit

    void reset();  // for the next player

private:
    List<SlotLobbyItemModel> _slots;
    List<ILobbyItemModel> _messages;
};

class ResetLobbyIconsCommand : public rt::Simple<> {
    void run() override { core().proxy<LobbyIconsProxy>().reset(); }
};

}  // namespace kelo
