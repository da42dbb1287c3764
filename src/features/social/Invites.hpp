#pragma once
#include "runtime/core/Core.hpp"

namespace kelo {

// The network's lists of the player's friends, anew.
class RefreshFriendsListsCommand : public rt::Group {
    void init() override;
};

void bindInvites(rt::Core& core);

}  // namespace kelo
