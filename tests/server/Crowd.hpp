#pragma once
#include <SQLiteCpp/SQLiteCpp.h>

#include "runtime/file/Path.hpp"

namespace kelo::server {

// Adds this many players to a file of players: "crowd-1" and so on. They are copies of its first player, with other
// scores.
inline void addCrowd(const rt::Path& file, int size) {
    SQLite::Database players(file.text(), SQLite::OPEN_READWRITE);
    SQLite::Statement add(players, R"(
        WITH RECURSIVE crowd (place) AS (SELECT 1 UNION ALL SELECT place + 1 FROM crowd WHERE place < ?)
        INSERT INTO players (number, record)
            SELECT place + 1000, json_set(record, '$.profile.CorvaneProfileId', 'Slots|Android|crowd-' || place,
                '$.profile.PlatformProfileId', 'crowd-' || place, '$.profile.ThirdPartyId', 'tp-' || (place + 1000),
                '$.profile.AllTimeScore', place * 100)
            FROM crowd, players WHERE number = 1)");
    add.bind(1, size);
    add.exec();
}

}  // namespace kelo::server
