// Measures writing and reading server records in the binary format, compared with the same data as JSON.
#include <nlohmann/json.hpp>

#include "common/contracts/Contracts.hpp"
#include "common/contracts/Game.hpp"
#include "Compare.hpp"
#include "runtime/amf/Amf3.hpp"

using namespace kelo;
using nlohmann::json;

namespace {

// Converts recursively. A date becomes its plain number, and a kind without a case of its own
// becomes null.
json jsonOf(const rt::Value& value) {
    switch (value.kind()) {
        case rt::Value::Kind::flag: return value.truthy();
        case rt::Value::Kind::integer: return value.toInt();
        case rt::Value::Kind::real:
        case rt::Value::Kind::date: return value.toReal();
        case rt::Value::Kind::text: return value.text();
        case rt::Value::Kind::list: {
            json list = json::array();
            for (const rt::Value& item : value.items()) list.push_back(jsonOf(item));
            return list;
        }
        case rt::Value::Kind::object: {
            json object = json::object();
            // The fields come from the object's registered type, so each one appears under its
            // name even if its value turns into null.
            const rt::Type& type = rt::types().of(*value.object());
            for (const rt::Field& field : type.fields)
                object[field.name] = jsonOf(field.type->read(field.in(*value.object())));
            return object;
        }
        default: return nullptr;
    }
}

// Both sides make a full round trip, from the record to bytes or text and back. The JSON tree is
// built once beforehand and is not timed.
void compare(const char* name, const rt::Value& record, int repeats) {
    json same = jsonOf(record);
    bench::compare(
        name,
        [&] {
            rt::amf3::read(rt::amf3::write(record));
            // Inside the timed work, so that freeing counts here as it does for the JSON, whose
            // temporaries die with their statement.
            rt::Object::freeClosed();
        },
        [&] { json::parse(same.dump()).size(); }, repeats);
}

// A small record of mixed kinds. The quotes inside `Custom` have to be escaped in JSON.
rt::Value profile() {
    auto result = rt::make<SlotsPlayerProfileResult>();
    auto player = rt::make<SlotsPlayerProfile>();
    player->CorvaneProfileId = "Slots|Guest|8400231";
    player->Platform = "Guest";
    player->FirstName = "Marianne";
    player->ImageUrl = "https://static.example.com/avatars/8400231/medium.jpg";
    player->Created = player->LastAccessed = player->LastAllocation = Date{1.8e9_s};
    player->Level = 27;
    player->Coins = 1250000;
    player->Xp = 88210;
    player->Custom = R"({"MostRecentAchievements":[12,17,44]})";
    player->PlayerAchievements = std::vector<int>(120, 7);
    result->Status = "Success";
    result->Profile = player;
    result->Now = Date{1.8e9_s};
    result->UnlockedGameSkins = {"canyonrush", "pellora", "hiddenhoard"};
    return result;
}

// A long list of records with equal fields. `RequiredXp` has a fraction for odd levels only:
// 1250.5 for level 1, 2501 for level 2.
rt::Value list() {
    auto specification = rt::make<GameSpecificationVO>();
    std::vector<Ref<LevelVO>> levels;
    for (int i = 1; i <= 1000; ++i) {
        auto level = rt::make<LevelVO>();
        level->Name = "Level " + std::to_string(i);
        level->Level = unsigned(i);
        level->RequiredXp = i * 1250.5;
        level->BonusCoins = i * 1000;
        level->AllocationCoins = i * 250;
        levels.push_back(level);
    }
    specification->Levels = levels;
    return specification;
}

}  // namespace

int main() {
    describeContracts();
    // The times are divided by the repeats, so the much larger list can do with fewer.
    compare("profile vs json", profile(), 300);
    compare("list vs json", list(), 10);
}
