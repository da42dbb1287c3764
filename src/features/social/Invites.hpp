#pragma once
#include "runtime/core/Core.hpp"

namespace kelo {

// Loads the lists of the player's friends from the social network again.
class RefreshFriendsListsCommand : public rt::Group {
    void init() override;
};

void bindInvites(rt::Core& core);

}  // namespace kelo
