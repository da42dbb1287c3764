#pragma once
#include "common/contracts/GameData.hpp"
#include "common/contracts/Platform.hpp"
#include "server/Database.hpp"

// What the operator remembers. An owner is a player by the `ThirdPartyId`, which a guest keeps who becomes somebody else.

namespace kelo::server {

struct FreeSpins : rt::Object {  // a round that runs
    String slot;
    int remaining = 0;
    Real stake, won;
};

struct Purchase : rt::Object {
    String orderId, owner, sku, itemType;
    Real quantity, price;
    int points = 0;
    bool withPlus = false, isProcessed = false;
    Date date;
};

struct GivenAnswer : rt::Object {  // to a call that the app may repeat
    String owner, callId, body;
};

struct Player : rt::Object {
    Player();  // as a new player begins

    Ref<SlotsPlayerProfile> profile = rt::make<SlotsPlayerProfile>();
    Date lastVisit, plusUntil;
    int vipPoints = 0;
    List<KeyValue> cookies;
    List<FreeSpins> rounds;
    List<CompVO> comps;
    List<String> unlockedSlots;
    List<String> giftees;                // of the day `gifteesOn`
    int gifteesOn = 0, dailySpinOn = 0;  // days since 1970
    int loyaltyDays = 0;
};

struct Session : rt::Object {
    String token, player;  // the token's fingerprint and a profile id
    int usedOn = 0;        // the last day, since 1970
};

struct AccountTokens : rt::Object {  // of one sign-in, as fingerprints
    String account, access, jws;
    Date until;  // of the first one; the second lasts
};

struct Account : rt::Object {
    String id, email, passwordHash;
    Date created;
};

struct Gift : rt::Object {  // of coins, from one player to another
    String token, type, sender;
    int madeOn = 0;  // days since 1970
};

struct GiftClaim : rt::Object {
    String gift, owner;  // by its token
};

struct OpenGift : rt::Object {  // for the first friends who ask
    String id, name, sender;
    Date created;
    List<String> claimants;
};

struct AppRequest : rt::Object {  // a message between two players of the simulated social network
    String id, from, to, data;
    Date created;
};

struct Permission : rt::Object {  // that a user of this network has given later
    String user, name;
};

struct State : Database {
    explicit State(const std::optional<rt::Path>& file);  // a new one takes over the players.json beside it

    Table<Player> players{*this, "players"};
    Table<Session> sessions{*this, "sessions"};
    Table<GivenAnswer> answers{*this, "answers"};
    Table<Purchase> purchases{*this, "purchases"};
    Table<Account> accounts{*this, "accounts"};
    Table<AccountTokens> tokens{*this, "tokens"};
    Table<Gift> gifts{*this, "gifts"};
    Table<GiftClaim> claims{*this, "claims"};
    Table<OpenGift> openGifts{*this, "openGifts"};
    Table<AppRequest> requests{*this, "requests"};
    Table<Permission> permissions{*this, "permissions"};
};

void describeState();

}  // namespace kelo::server
