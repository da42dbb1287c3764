#pragma once
#include "common/contracts/GameData.hpp"
#include "common/contracts/Platform.hpp"

// What the operator remembers: records, written as one JSON document.

namespace kelo::server {

struct FreeSpins : rt::Object {  // a round that runs
    String slot;
    int remaining = 0;
    Real stake, won;
};

struct Purchase : rt::Object {
    String orderId, sku, itemType;
    Real quantity, price;
    int points = 0;
    bool withPlus = false, isProcessed = false;
    Date date;
};

struct GivenAnswer : rt::Object {  // to a call that the app may repeat
    String callId, body;           // packed
};

struct Player : rt::Object {
    Ref<SlotsPlayerProfile> profile;
    Date lastVisit, plusUntil;
    int vipPoints = 0;
    List<KeyValue> cookies;
    List<FreeSpins> rounds;
    List<Purchase> purchases;
    List<CompVO> comps;
    List<String> unlockedSlots, claimedGifts;  // gifts by their tokens
    List<String> giftees;                      // of the day `gifteesOn`
    int gifteesOn = 0, dailySpinOn = 0;        // days since 1970
    int loyaltyDays = 0;
    List<GivenAnswer> answers;  // the last ones
};

struct Session : rt::Object {
    String token, player;  // the token's fingerprint
};

struct AccountTokens : rt::Object {  // of one sign-in, as fingerprints
    String access, jws;
    Date until;  // of the first one; the second lasts
};

struct Account : rt::Object {
    String id, email, passwordHash;
    Date created;
    List<AccountTokens> tokens;
};

struct Gift : rt::Object {  // of coins, from one player to another
    String token, type, sender;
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

struct State : rt::Object {
    int lastNumber = 0;  // of players, requests and reports
    List<Player> players;
    List<Session> sessions;
    List<Account> accounts;
    List<Gift> gifts;
    List<OpenGift> openGifts;
    List<AppRequest> requests;
    List<Permission> permissions;
};

void describeState();

}  // namespace kelo::server
