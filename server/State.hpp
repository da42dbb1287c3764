#pragma once
#include "common/contracts/GameData.hpp"
#include "common/contracts/Platform.hpp"
#include "server/Database.hpp"

// The records that the operator stores. An `owner` is a player's ThirdPartyId, which a guest keeps after signing in.

namespace kelo::server {

struct FreeSpins : rt::Object {  // a round that isn't over yet
    String slot;
    int remaining = 0, played = 0, multiplier = 1;
    Real stake, won;
    List<int> kept;  // by the game, for the next spin
};

struct LastStake : rt::Object {  // of a player on one machine
    String slot;
    Real stake;
};

struct Purchase : rt::Object {
    String orderId, owner, sku, itemType;
    Real quantity, price;
    int points = 0;
    bool withPlus = false, isProcessed = false;
    Date date;
};

struct GivenAnswer : rt::Object {  // kept in case the app repeats the call
    String owner, callId, body;
};

struct Player : rt::Object {
    Player();  // as a new player begins

    Ref<SlotsPlayerProfile> profile = rt::make<SlotsPlayerProfile>();
    Date lastVisit, plusUntil;
    int vipPoints = 0;
    List<KeyValue> cookies;
    List<FreeSpins> rounds;
    List<LastStake> stakes;
    List<CompVO> comps;
    List<String> unlockedSlots;
    List<String> giftees;                // who got gifts on the day `gifteesOn`
    int gifteesOn = 0, dailySpinOn = 0;  // days since 1970
    int loyaltyDays = 0;
    bool hasJustSignedIn = false;  // or has renewed the session: the next profile tells of presents
    Real untoldGifts = 0, untoldBonuses = 0;  // not yet counted for awards
};

struct Session : rt::Object {
    String token, player;  // the token's fingerprint and a profile id
    int usedOn = 0;        // the last day of use, in days since 1970
};

struct AccountTokens : rt::Object {  // the tokens of one sign-in, as fingerprints
    String account, access, jws;
    Date until;  // when `access` expires; `jws` has no end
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
    String gift, owner;  // the gift's token; the player who has claimed it
};

struct OpenGift : rt::Object {  // coins for the first friends who follow a link
    String id, name, sender;
    Date created;
    List<String> claimants;
};

struct AppRequest : rt::Object {  // a message between two players of the simulated social network
    String id, from, to, data;
    Date created;
};

struct Permission : rt::Object {  // granted by a user of that network after the login
    String user, name;
};

struct State : Database {
    // A new file takes over the data of a players.json beside it.
    explicit State(const std::optional<rt::Path>& file);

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
