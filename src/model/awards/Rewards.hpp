#pragma once
#include <string>

#include "common/contracts/Platform.hpp"
#include "common/utils/Enumeration.hpp"
#include "model/player/Balance.hpp"
#include "runtime/display/Geometry.hpp"

// What other features announce when the player gets something. Two of them let it fly to the profile bar:
//
//     send(NotesAnimation::DO_COINS_TO_BALANCE, {view->globalAnimationPosition(), award->coins, award});
//     send(NotesBonus::DO_COLLECTION_ANIMATION,
//          {from, TextureId::PAYMENT_COMPLETE_COLLECTION_VIP, CollectionType::VIP});
//
// The balance follows the coins' own way (Balance.hpp): it grows when their WithheldCoins end.

namespace kelo {

// Coins that fly to the balance, hundredths of one, from a point of the stage.
struct CoinToBalanceAnimationModel {
    rt::Point globalOrigin;
    double coins;
    Ref<WithheldCoins> award = {};  // counted when the first one lands; none: that is somebody else's task
    rt::Ms wait = {};               // before they leave; what they are worth rises at once
};

enum class CollectionType { COINS, VIP, PLUS };
constexpr auto textsOf(CollectionType) {
    return Texts{"coins", "points", "plus"};
}

// Pictures that burst out at a point of the stage and fly to where their kind is counted.
struct CollectionAnimationVO {
    rt::Point globalOrigin;
    std::string iconId;
    CollectionType type;
};

enum class CompType { COINS, CHIPS, SLOT, MERGE_BONUS, LEVEL, VIP_POINTS };
constexpr auto textsOf(CompType) {  // in lower case, as PlayerProfileProxy gives them
    return Texts{"coins", "chips", "gameskin", "mergebonus", "level", "vippoints"};
}

// Presents of one kind, shown together.
struct ShowCompOverlayVO {
    CompType type;
    List<CompVO> comps;
    double total;
    Ref<WithheldCoins> coins = {};  // until they are handed over
};

}  // namespace kelo
