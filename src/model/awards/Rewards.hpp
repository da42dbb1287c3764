#pragma once
#include <optional>
#include <string>

#include "common/contracts/Platform.hpp"
#include "common/utils/Enumeration.hpp"
#include "model/player/Balance.hpp"
#include "runtime/display/Geometry.hpp"

// What features send with a notification when the player gets something. These two make it fly to the profile bar:
//
//     send(NotesAnimation::DO_COINS_TO_BALANCE, {view->globalAnimationPosition(), award->coins, award});
//     send(NotesBonus::DO_COLLECTION_ANIMATION,
//          {from, TextureId::PAYMENT_COMPLETE_COLLECTION_VIP, CollectionType::VIP});
//
// What a spin has brought flies when the game has shown its wins. The balance grows when the animation closes the
// WithheldCoins of the award; Balance.hpp explains these.

namespace kelo {

// Coins that fly from a point of the stage to the player's balance.
struct CoinToBalanceAnimationModel {
    std::optional<rt::Point> globalOrigin;  // nullopt: the level's star in the profile bar
    double coins;                           // in hundredths of a coin
    Ref<WithheldCoins> award = {};  // closed when the first coin lands; null: the sender closes them itself
    rt::Ms wait = {};               // before the coins leave; a text with the amount appears at once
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

// Presents of one kind from the operator ("comps"), which one pop-up shows together.
struct ShowCompOverlayVO {
    CompType type;
    List<CompVO> comps;
    double total;
    Ref<WithheldCoins> coins = {};  // until they are handed over
};

}  // namespace kelo
