#pragma once
#include "features/lobby/screen/LobbyList.hpp"

namespace gallery {

// The lobby's tiles, of every kind and in every state. A tap opens a lock, or brings a download a step further.
class Machines final : public rt::Container {
public:
    Machines(const kelo::CompatibleAssetsManager& assets, rt::Size size);

private:
    void answer(const rt::Ref<kelo::ILobbyItemModel>& item);

    const rt::Ref<kelo::LobbyList> _list;
};

rt::Ref<kelo::SlotLobbyItemModel> squareMachine(const std::string& id,
                                                kelo::SlotLobbyItemModel::Marks marks = {});

}  // namespace gallery
