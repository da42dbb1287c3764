/*
 * Writes values and records as AMF3 into a buffer that is kept larger than its content. The free
 * part lies between _at and _end, and write() cuts it off at the end, so _out has its true length
 * only after write() returns. A record's class is described once, with the names of its fields;
 * putField then writes just their values in the same order. Texts, objects and classes are
 * numbered as they are written, and these numbers must agree with the reader's count.
 */
#include <bit>
#include <cstring>

#include "runtime/amf/Amf3.hpp"
#include "runtime/amf/Markers.hpp"
#include "runtime/object/Secret.hpp"
#include "runtime/record/Record.hpp"

namespace rt::amf3 {

namespace {

template <class T>
const T& at(const void* field) {
    return *static_cast<const T*>(field);
}

constexpr std::uint32_t LONGEST = (1 << 28) - 1;  // a count has 29 bits, and one of them is a flag

template <class T>
std::uint64_t load(const char* bytes) {
    T number;
    std::memcpy(&number, bytes, sizeof number);
    return number;
}

// Most texts are short, such as names of fields. For these, this takes a third of the time of std::hash.
std::uint32_t hash(std::string_view text) {
    const char *at = text.data(), *end = at + text.size();
    std::uint64_t mixed = text.size();
    auto mix = [&](std::uint64_t part) {
        mixed = (mixed ^ part) * 0x9E3779B97F4A7C15;
        // Brings the upper half down, because the table takes its slot from the lowest bits.
        mixed ^= mixed >> 32;
    };
    // First, middle and last byte cover the whole text here; "ab" gives a, b and b. The text must
    // not be empty, which putText sees to.
    if (text.size() < 4)
        mix(std::uint64_t(*at) << 16 ^ at[text.size() / 2] << 8 ^ end[-1]);
    else if (text.size() < 8)
        mix(load<std::uint32_t>(at) << 32 | load<std::uint32_t>(end - 4));
    else {
        // The last 8 bytes are mixed on their own and may overlap the block before: 12 bytes are
        // taken as 0 to 7 and 4 to 11.
        for (; at < end - 8; at += 8) mix(load<std::uint64_t>(at));
        mix(load<std::uint64_t>(end - 8));
    }
    return std::uint32_t(mixed);
}

std::uint32_t hash(const void* identity) {
    // Takes the upper half of the product, since the low bits of aligned addresses are alike and
    // would crowd the table.
    return std::uint32_t(reinterpret_cast<std::uintptr_t>(identity) * 0x9E3779B97F4A7C15 >> 32);
}

}  // namespace

Bytes write(const Value& value) {
    Bytes bytes;
    Writer(bytes).write(value);
    return bytes;
}

void Writer::write(const Value& value) {
    putValue(value);
    _out.resize(_at - _out.data());
    _end = _at;
}

// ---- Numbers

template <class T>
std::uint32_t Writer::Numbers<T>::find(T thing) {
    // Keeps the table at most half full, so the search below is sure to meet a free slot and end.
    if ((_things.size() + 1) * 2 > _slots.size()) grow();
    std::uint32_t hash = amf3::hash(thing);
    std::size_t slot = hash;
    // Masking with size - 1 wraps around at the end, which needs a size that is a power of two.
    while (std::uint32_t place = _slots[slot &= _slots.size() - 1].place) {
        if (_slots[slot].hash == hash && _things[place - 1] == thing) return place - 1;
        ++slot;
    }
    // Just the view or the address is kept, so what has been written must stay alive and in place
    // until the writer is done.
    _things.push_back(thing);
    _slots[slot] = {std::uint32_t(_things.size()), hash};
    return NEW;
}

template <class T>
void Writer::Numbers<T>::grow() {
    // With 128 things, the first 256 slots become 1024.
    std::vector<Slot> old(std::bit_ceil(_things.size() * 8));
    old.swap(_slots);
    for (const Slot& taken : old) {
        if (!taken.place) continue;
        // The things in the table all differ, so the stored hash is enough to place them again
        // without comparing.
        std::size_t slot = taken.hash;
        while (_slots[slot &= _slots.size() - 1].place) ++slot;
        _slots[slot] = taken;
    }
}

// ---- Plain parts

void Writer::grow(std::size_t length) {
    // Kept as an offset, since resize() may move the buffer and leave _at pointing to the old one.
    std::size_t written = _at - _out.data();
    _out.resize(std::max(_out.size() * 2, written + length + 1000));
    _at = _out.data() + written;
    _end = _out.data() + _out.size();
}

void Writer::putCount(std::uint32_t count) {  // 7 bits in each byte, but 8 in the fourth
    if (count < 0x80) return putByte(std::uint8_t(count));
    // From 2^21 on, four bytes are needed. As the last one carries 8 bits, the shifts are 22, 15
    // and 8 instead of 21, 14 and 7.
    if (count >= 0x200000) {
        putByte(std::uint8_t(count >> 22 | 0x80));
        putByte(std::uint8_t(count >> 15 | 0x80));
        putByte(std::uint8_t(count >> 8 | 0x80));
        return putByte(std::uint8_t(count));
    }
    if (count >= 0x4000) putByte(std::uint8_t(count >> 14 | 0x80));
    putByte(std::uint8_t(count >> 7 | 0x80));
    putByte(std::uint8_t(count & 0x7F));
}

void Writer::putBits(double real) {
    std::uint64_t bits = __builtin_bswap64(std::bit_cast<std::uint64_t>(real));
    std::memcpy(take(sizeof bits), &bits, sizeof bits);
}

void Writer::putReal(double real) {
    putByte(REAL);
    putBits(real);
}

void Writer::putInteger(std::int64_t number) {
    constexpr std::int64_t LIMIT = 1 << 28;
    // 29 bits with a sign reach from -2^28 to 2^28 - 1; numbers beyond that are written as reals.
    if (number < -LIMIT || number >= LIMIT) return putReal(double(number));
    putByte(INTEGER);
    // Cuts a negative number to 29 bits: -1 becomes 0x1FFFFFFF.
    putCount(std::uint32_t(number) & 0x1FFFFFFF);
}

void Writer::putLength(std::size_t length) {
    if (length > LONGEST) fail(0, "Too long for the servers' binary form");
    // The set lowest bit says that content follows and not an index, so length 3 is written as 7.
    putCount(std::uint32_t(length) << 1 | 1);
}

void Writer::putText(std::string_view text) {
    if (text.empty()) return putCount(1);  // the empty text has no index
    std::uint32_t known = _texts.find(text);
    if (known != _texts.NEW) return putCount(known << 1);
    putLength(text.size());
    std::memcpy(take(text.size()), text.data(), text.size());
}

bool Writer::putKnown(const void* identity) {
    // A new object has its index from here on, so after `false` the caller must go on to write it
    // in full.
    std::uint32_t known = _objects.find(identity);
    if (known == _objects.NEW) return false;
    putCount(known << 1);
    return true;
}

// ---- Values

void Writer::putValue(const Value& value) {
    Deeper deeper(_depth);
    switch (value.kind()) {
        case Value::Kind::absent: return putByte(ABSENT);
        case Value::Kind::null: return putByte(NONE);
        case Value::Kind::flag: return putByte(value.truthy() ? TRUE : FALSE);
        case Value::Kind::integer: return putInteger(value.toInt());
        case Value::Kind::real: return putReal(value.toReal());
        case Value::Kind::text: putByte(TEXT); return putText(value.text());
        case Value::Kind::date: return putDate(value.toDate());
        case Value::Kind::bytes: {
            putByte(BYTES);
            // The marker comes before this test because a reference needs it too.
            if (putKnown(value.identity())) return;
            const Bytes& bytes = value.bytes();
            putLength(bytes.size());
            std::copy(bytes.begin(), bytes.end(), take(bytes.size()));
            return;
        }
        case Value::Kind::list:
            putByte(LIST);
            if (putKnown(value.identity())) return;
            putLength(value.size());
            putText({});  // no named members
            for (const Value& item : value.items()) putValue(item);
            return;
        case Value::Kind::map: return putMap(value);
        case Value::Kind::object: return putRecord(*value.object());
    }
}

void Writer::putMap(const Value& map) {
    putByte(OBJECT);
    if (putKnown(map.identity())) return;
    putMapDescription(map.className());
    for (const Value::Member& member : map.members()) {
        if (member.key.empty()) continue;  // an empty name would end the object
        putText(member.key);
        putValue(member.value);
    }
    putText({});
}

void Writer::putMapDescription(std::string_view className) {
    // Maps with the same class name share a description, and those without a name share the one
    // for the empty name.
    for (std::uint32_t i = 0; i < _descriptions.size(); ++i)
        if (!_descriptions[i].info && _descriptions[i].className == className) return putCount(i << 2 | 1);
    _descriptions.push_back({.className = className});
    putCount(0b1011);  // only dynamic members
    putText(className);
}

// ---- Records

const Type& Writer::putDescription(const Object& record) {
    const std::type_info* info = &typeid(record);
    for (std::uint32_t i = 0; i < _descriptions.size(); ++i)
        if (_descriptions[i].info == info) {
            putCount(i << 2 | 1);
            return *_descriptions[i].type;
        }
    const Type& type = types().of(record);
    _descriptions.push_back({.info = info, .type = &type});
    // The lowest two bits announce an object with a new description, and the clear bit 3 rules out
    // dynamic members. Three fields give 0x33.
    putCount(std::uint32_t(type.fields.size()) << 4 | 0b0011);
    putText(type.alias);
    for (const Field& field : type.fields) putText(field.name);
    return type;
}

void Writer::putRecord(const Object& record) {
    putByte(OBJECT);
    if (putKnown(&record)) return;
    for (const Field& field : putDescription(record).fields) putField(*field.type, field.in(record));
}

void Writer::putDate(Date date) {
    if (date.isNone()) return putByte(NONE);
    // The reader counts a date among the objects, so it uses up an index though it is never
    // referred to. A missing date is written as NONE and takes none, hence the test before.
    _objects.pass();
    putByte(DATE);
    putCount(1);
    putBits(date.ms / 1_ms);
}

void Writer::putList(const FieldType& type, const void* field) {
    Deeper deeper(_depth);
    auto [item, count, none] = type.items(field);
    if (none) return putByte(NONE);
    // A list in a field is written in full each time. It still takes an index, or all later
    // references would be off by one.
    _objects.pass();
    putByte(LIST);
    putLength(count);
    putText({});
    for (; count--; item += type.itemSize) putField(*type.item, item);
}

void Writer::putField(const FieldType& type, const void* field) {
    switch (type.kind) {
        case FieldType::Kind::flag: return putByte(at<bool>(field) ? TRUE : FALSE);
        case FieldType::Kind::integer: return putInteger(at<std::int32_t>(field));
        case FieldType::Kind::count: return putInteger(at<std::uint32_t>(field));
        case FieldType::Kind::real: return putReal(at<Real>(field));
        case FieldType::Kind::date: return putDate(at<Date>(field));
        case FieldType::Kind::value: return putValue(at<Value>(field));
        case FieldType::Kind::list: return putList(type, field);
        case FieldType::Kind::text:
            // A missing text becomes NONE, while an empty one stays a text of length 0.
            if (at<String>(field).isNone()) return putByte(NONE);
            putByte(TEXT);
            return putText(at<String>(field));
        case FieldType::Kind::secret:
            if (at<Secret>(field).empty()) return putByte(NONE);
            putByte(TEXT);
            return putText(at<Secret>(field).reveal());
        case FieldType::Kind::record: {
            const Object* record = type.get(field);
            if (!record) return putByte(NONE);
            // putRecord does not count the depth itself. putValue does so for records in values,
            // and this does it for records in fields.
            Deeper deeper(_depth);
            return putRecord(*record);
        }
    }
}

}  // namespace rt::amf3
