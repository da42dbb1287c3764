/*
 * Compares the records that the code describes with the list in WIRE, in both directions, and
 * sends each one through AMF3 and back. Both tests take the records from the registry behind
 * types(), so describeContracts must run first. The list and the registry are brought to the same
 * form, a set of "name=type" texts for each record, so the order of fields does not matter.
 */
#include <boost/algorithm/string/join.hpp>
#include <map>
#include <set>
#include <sstream>

#include "common/contracts/Contracts.hpp"
#include "kit/World.hpp"
#include "runtime/amf/Amf3.hpp"
#include "runtime/file/Encoding.hpp"
#include "Wire.hpp"

using namespace rt;

namespace {

// Fills the fields of a record with values that are all different.
class Filler {
public:
    // Nested records come back here through fill and share the counter. A record that contained
    // itself through its fields would never end.
    Ref<Object> make(const Type& type) {
        Ref<Object> record = type.make();
        for (const Field& field : type.fields) fill(*field.type, field.in(*record));
        return record;
    }

private:
    void fill(const FieldType& type, void* field) {
        using Kind = FieldType::Kind;
        ++_count;
        if (type.kind == Kind::record) return type.write(field, make(*types().find(*type.record)));
        if (type.kind != Kind::list) return type.write(field, value(type.kind));
        // Two items show whether a list keeps its length and order. They lie itemSize bytes apart,
        // starting at the returned address.
        std::byte* item = type.refill(field, 2).first;
        for (int i = 0; i < 2; ++i) fill(*type.item, item + i * type.itemSize);
    }

    Value value(FieldType::Kind kind) {
        switch (kind) {
            case FieldType::Kind::flag: return true;
            // Too large for the short form of an integer.
            case FieldType::Kind::integer: return -(1 << 28) - _count;
            // Above the largest signed 32-bit number but within the unsigned range, so a count
            // that is treated as signed would show.
            case FieldType::Kind::count: return 4'000'000'000u + unsigned(_count);
            // The quarter is exact in binary and keeps the number from being whole.
            case FieldType::Kind::real: return _count + 0.25;
            case FieldType::Kind::date: return Date{1.6e9_s + _count * 1_ms};
            case FieldType::Kind::value: return Value::list({_count, Value::map({{"größe", nullptr}})});
            default: return "Zoë 金貨 " + std::to_string(_count);
        }
    }

    int _count = 0;
};

using Fields = std::set<std::string>;

// Reads WIRE word by word, so line breaks mean nothing. "KeyCount: Key Count=count" becomes
// KeyCount with "Key=text" and "Count=count". A record must stand below those it takes fields
// from, or at() throws.
std::map<std::string, Fields> recordsOfTheServers() {
    std::map<std::string, Fields> records;
    Fields* record = nullptr;
    std::istringstream words{std::string(WIRE)};
    for (std::string word; words >> word;) {
        const char sign = word.back();
        if (sign == ':' || sign == '+') word.pop_back();
        // The fields of another record are merged from a copy, because merge moves them out of its
        // source.
        if (sign == ':')
            record = &records[word];
        else if (sign == '+')
            record->merge(Fields(records.at(word)));
        else
            record->insert(word.find('=') == std::string::npos ? word + "=text" : word);
    }
    return records;
}

// A type without an alias goes by the last part of its name in brackets, as in WIRE. Without a
// colon, rfind gives npos, and adding 1 wraps to 0, which keeps the whole name.
std::string nameOf(const Type& type) {
    return type.alias.empty() ? "(" + type.name.substr(type.name.rfind(':') + 1) + ")" : type.alias;
}

std::string nameOf(const FieldType& type) {
    // Indexed by Kind, so the order must follow that enumeration. Two kinds are both called text,
    // as WIRE does not tell them apart.
    constexpr const char* VALUES[] = {"flag", "integer", "count", "real", "date", "text", "text", "value"};
    switch (type.kind) {
        case FieldType::Kind::record: return nameOf(*types().find(*type.record));
        case FieldType::Kind::list: return "[" + nameOf(*type.item) + "]";
        default: return VALUES[std::size_t(type.kind)];
    }
}

}  // namespace

TEST(WireTest, KeepsTheNamesThatTheServersKnow) {
    kelo::describeContracts();
    auto kept = recordsOfTheServers();
    for (const Type* type : types().all()) {
        Fields fields;
        for (const Field& field : type->fields)
            fields.insert(std::string(field.name) + "=" + nameOf(*field.type));
        // Taking each known record out leaves those that only the servers have, which the last
        // check reports.
        const auto known = kept.extract(nameOf(*type));
        ASSERT_TRUE(known) << "The servers know no " << nameOf(*type);
        EXPECT_EQ(boost::join(fields, "\n"), boost::join(known.mapped(), "\n")) << nameOf(*type);
    }
    EXPECT_TRUE(kept.empty()) << "Nobody here knows " << kept.begin()->first;
}

TEST(WireTest, EveryRecordComesBackEqual) {
    kit::World world;
    kelo::describeContracts();

    std::vector<const Type*> all = types().all();
    // Without any records the loop would pass and prove nothing.
    EXPECT_FALSE(all.empty());
    for (const Type* type : all) {
        Ref<Object> sent = Filler().make(*type);
        Bytes bytes = amf3::write(sent);
        Value answer = amf3::read(bytes);
        Ref<Object> read = answer.object();
        // Such a record arrives as a plain map, so a new one of the known type is filled from it.
        if (type->alias.empty()) {  // sent without its class, which the receiver knows
            EXPECT_TRUE(answer.isMap()) << type->name;
            read = type->make();
            fill(*read, answer);
        }
        EXPECT_EQ(inspect(read), inspect(sent));
        EXPECT_EQ(hex(amf3::write(read)), hex(bytes)) << type->name << ", with its secrets";
    }
}
