#include "features/lobby/LobbyItems.hpp"

#include "common/notes/LobbyNotes.hpp"

namespace kelo {

void LobbyIconsProxy::setLobbyItems(List<SlotLobbyItemModel> slots, List<ILobbyItemModel> messages) {
    _slots = std::move(slots);
    _messages = std::move(messages);
    send(NotesLobby::LOBBY_ICONS_UPDATED);
}

Ref<SlotLobbyItemModel> LobbyIconsProxy::getSlotItem(std::string_view slotId) const {
    for (const auto& item : _slots)
        if (item->id() == slotId) return item;
    return {};
}

Ref<ILobbyItemModel> LobbyIconsProxy::getLobbyModelById(std::string_view id) const {
    for (const auto& item : _messages)
        if (item->id() == id) return item;
    return getSlotItem(id);
}

}  // namespace kelo
