#include "server/State.hpp"

#include "runtime/record/Describe.hpp"

namespace kelo::server {

BOOST_DESCRIBE_STRUCT(FreeSpins, (), (slot, remaining, stake, won))
BOOST_DESCRIBE_STRUCT(Purchase, (),
                      (orderId, sku, itemType, quantity, price, points, withPlus, isProcessed, date))
BOOST_DESCRIBE_STRUCT(GivenAnswer, (), (callId, body))
BOOST_DESCRIBE_STRUCT(Player, (),
                      (profile, lastVisit, plusUntil, vipPoints, cookies, rounds, purchases, comps,
                       unlockedSlots, claimedGifts, giftees, gifteesOn, dailySpinOn, loyaltyDays, answers))
BOOST_DESCRIBE_STRUCT(Session, (), (token, player))
BOOST_DESCRIBE_STRUCT(AccountTokens, (), (access, jws, until))
BOOST_DESCRIBE_STRUCT(Account, (), (id, email, passwordHash, created, tokens))
BOOST_DESCRIBE_STRUCT(Gift, (), (token, type, sender))
BOOST_DESCRIBE_STRUCT(OpenGift, (), (id, name, sender, created, claimants))
BOOST_DESCRIBE_STRUCT(AppRequest, (), (id, from, to, data, created))
BOOST_DESCRIBE_STRUCT(Permission, (), (user, name))
BOOST_DESCRIBE_STRUCT(State, (),
                      (lastNumber, players, sessions, accounts, gifts, openGifts, requests, permissions))

void describeState() {
    rt::Types& types = rt::types();
    types.add<FreeSpins>();
    types.add<Purchase>();
    types.add<GivenAnswer>();
    types.add<Player>();
    types.add<Session>();
    types.add<AccountTokens>();
    types.add<Account>();
    types.add<Gift>();
    types.add<OpenGift>();
    types.add<AppRequest>();
    types.add<Permission>();
    types.add<State>();
}

}  // namespace kelo::server
