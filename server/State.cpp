#include "server/State.hpp"

#include <SQLiteCpp/SQLiteCpp.h>

#include "runtime/file/File.hpp"
#include "runtime/record/Describe.hpp"
#include "server/SampleData.hpp"

namespace kelo::server {

BOOST_DESCRIBE_STRUCT(FreeSpins, (), (slot, remaining, played, multiplier, stake, won, kept))
BOOST_DESCRIBE_STRUCT(LastStake, (), (slot, stake))
BOOST_DESCRIBE_STRUCT(Purchase, (),
                      (orderId, owner, sku, itemType, quantity, price, points, withPlus, isProcessed, date))
BOOST_DESCRIBE_STRUCT(GivenAnswer, (), (owner, callId, body))
BOOST_DESCRIBE_STRUCT(Player, (),
                      (profile, lastVisit, plusUntil, vipPoints, cookies, rounds, stakes, comps,
                       unlockedSlots, giftees, gifteesOn, dailySpinOn, loyaltyDays, hasJustSignedIn,
                       untoldGifts, untoldBonuses))
BOOST_DESCRIBE_STRUCT(Session, (), (token, player, usedOn))
BOOST_DESCRIBE_STRUCT(AccountTokens, (), (account, access, jws, until))
BOOST_DESCRIBE_STRUCT(Account, (), (id, email, passwordHash, created))
BOOST_DESCRIBE_STRUCT(Gift, (), (token, type, sender, madeOn))
BOOST_DESCRIBE_STRUCT(GiftClaim, (), (gift, owner))
BOOST_DESCRIBE_STRUCT(OpenGift, (), (id, name, sender, created, claimants))
BOOST_DESCRIBE_STRUCT(AppRequest, (), (id, from, to, data, created))
BOOST_DESCRIBE_STRUCT(Permission, (), (user, name))

Player::Player() {
    for (const rt::Field& field : rt::types().of(*profile).fields) {
        if (field.type->kind == rt::FieldType::Kind::real) field.type->write(field.in(*profile), 0);
        if (field.type->kind == rt::FieldType::Kind::text) field.type->write(field.in(*profile), "");
        if (field.type->kind == rt::FieldType::Kind::list)
            field.type->write(field.in(*profile), Value::list());
    }
    profile->Application = "Slots";
    profile->Level = profile->ConsecutiveDaysPlayed = 1;
    profile->Created = profile->LastAccessed = profile->LastAllocation = lastVisit = {0_ms};
    profile->PlayerAchievements = std::vector<int>(AWARDS.size());
    profile->Coins = profile->Balance = NEW_PLAYER_COINS;
    profile->Custom = "{\"MostRecentAchievements\":[]}";
    profile->NoFbPublishActions = true;
}

void describeState() {
    rt::Types& types = rt::types();
    types.add<FreeSpins>();
    types.add<LastStake>();
    types.add<Purchase>();
    types.add<GivenAnswer>();
    types.add<Player>();
    types.add<Session>();
    types.add<AccountTokens>();
    types.add<Account>();
    types.add<Gift>();
    types.add<GiftClaim>();
    types.add<OpenGift>();
    types.add<AppRequest>();
    types.add<Permission>();
}

namespace {

struct Kind {
    const char *table, *columns;  // the columns by which records are found
};
constexpr Kind KINDS[] = {
    // Because the columns are stored, a damaged record can still be found and replaced.
    {"players",
     "id AS (record ->> '$.profile.CorvaneProfileId') STORED UNIQUE,"
     "score AS (record ->> '$.profile.AllTimeScore') STORED"},
    {"sessions", "id AS (record ->> 'token') UNIQUE, player AS (record ->> 'player')"},
    {"answers", "owner AS (record ->> 'owner'), callId AS (record ->> 'callId'), UNIQUE (owner, callId)"},
    {"purchases", "id AS (record ->> 'orderId') UNIQUE, owner AS (record ->> 'owner')"},
    {"accounts", "id AS (record ->> 'email') UNIQUE"},
    {"tokens",
     "id AS (record ->> 'jws') UNIQUE, account AS (record ->> 'account'),"
     "access AS (record ->> 'access')"},
    {"gifts", "id AS (record ->> 'token') UNIQUE"},
    {"claims", "owner AS (record ->> 'owner'), gift AS (record ->> 'gift'), UNIQUE (owner, gift)"},
    {"openGifts",
     "id AS (record ->> 'id') UNIQUE, sender AS (record ->> 'sender'),"
     "created AS (record ->> 'created')"},
    {"requests", "id AS (record ->> 'id'), receiver AS (record ->> 'to')"},
    {"permissions", "user AS (record ->> 'user'), name AS (record ->> 'name'), UNIQUE (user, name)"},
};
constexpr const char* INDICES[] = {"players (score DESC)",        "sessions (player)",
                                   "purchases (owner)",           "tokens (account)",
                                   "openGifts (sender, created)", "requests (receiver)"};

void makeTables(SQLite::Database& file) {
    for (const auto& [table, columns] : KINDS)
        file.exec("CREATE TABLE " + std::string(table) + " (number INTEGER PRIMARY KEY, record, " + columns +
                  ")");
    int number = 0;
    for (const char* index : INDICES)
        file.exec("CREATE INDEX index" + std::to_string(++number) + " ON " + index);
}

// Earlier versions kept all data in one JSON document. Two players could have the same purchase in it; only the first
// one keeps it. The ThirdPartyId of a player ends in the number of the player's row.
constexpr const char* FROM_DOCUMENT = R"(
INSERT INTO players (number, record)
    SELECT substr(value ->> '$.profile.ThirdPartyId', 4), value FROM document, json_each(text, '$.players');
INSERT OR IGNORE INTO purchases (record)
    SELECT json_set(value, '$.owner', record ->> '$.profile.ThirdPartyId')
    FROM players, json_each(record, '$.purchases') WHERE type = 'object';
INSERT INTO claims (record)
    SELECT json_object('gift', value, 'owner', record ->> '$.profile.ThirdPartyId')
    FROM players, json_each(record, '$.claimedGifts') WHERE type = 'text';
INSERT INTO accounts (record)
    SELECT value FROM document, json_each(text, '$.accounts') WHERE type = 'object';
INSERT INTO tokens (record)
    SELECT json_set(value, '$.account', record ->> 'id')
    FROM accounts, json_each(record, '$.tokens') WHERE type = 'object';
INSERT INTO gifts (record) SELECT value FROM document, json_each(text, '$.gifts') WHERE type = 'object';
INSERT INTO openGifts (record)
    SELECT value FROM document, json_each(text, '$.openGifts') WHERE type = 'object';
INSERT INTO requests (record)
    SELECT value FROM document, json_each(text, '$.requests') WHERE type = 'object';
INSERT INTO permissions (record)
    SELECT value FROM document, json_each(text, '$.permissions') WHERE type = 'object';
)";

void takeOver(const rt::Path& document, SQLite::Database& file) {
    if (!rt::file::exists(document)) return;
    try {
        file.exec("CREATE TEMP TABLE document (text)");
        SQLite::Statement text(file, "INSERT INTO document VALUES (?)");
        text.bind(1, std::string(rt::asText(*rt::file::read(document))));
        text.exec();
        if (file.execAndGet("SELECT json_type(text, '$.players') FROM document").getString() != "array")
            rt::fail(0, document.text() + " holds something else than players");
        file.exec(FROM_DOCUMENT);
        file.exec("DROP TABLE document");
    } catch (const SQLite::Exception& error) {
        rt::fail(0, document.text() + " cannot be taken over: " + error.what());
    }
}

}  // namespace

State::State(const std::optional<rt::Path>& file)
    : Database(file, [&](SQLite::Database& made) {
          makeTables(made);
          if (file) takeOver(file->parent() / "players.json", made);
      }) {}

}  // namespace kelo::server
