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

// Of its length and both ends: most texts are names of fields, and this is several times as quick as the usual hash.
std::size_t hash(std::string_view text) {
    std::uint64_t start = 0, end = 0;
    std::size_t length = std::min(text.size(), sizeof start);
    std::memcpy(&start, text.data(), length);
    std::memcpy(&end, text.data() + text.size() - length, length);
    std::uint64_t mixed = (start ^ std::rotl(end, 23) ^ text.size()) * 0x9E3779B97F4A7C15;
    return mixed ^ mixed >> 32;
}

}  // namespace

Bytes write(const Value& value) {
    Bytes bytes;
    Writer(bytes).write(value);
    return bytes;
}

// ---- Texts

std::uint32_t Writer::Texts::find(std::string_view text) {
    if ((_texts.size() + 1) * 2 > _slots.size()) grow();
    std::size_t slot = hash(text);
    while (std::uint32_t taken = _slots[slot &= _slots.size() - 1]) {
        if (_texts[taken - 1] == text) return taken - 1;
        ++slot;
    }
    _texts.push_back(text);
    _slots[slot] = std::uint32_t(_texts.size());
    return NEW;
}

void Writer::Texts::grow() {
    _slots.assign(_slots.size() * 4, 0);
    for (std::uint32_t i = 0; i < _texts.size(); ++i) {
        std::size_t slot = hash(_texts[i]);
        while (_slots[slot &= _slots.size() - 1]) ++slot;
        _slots[slot] = i + 1;
    }
}

// ---- Plain parts

void Writer::putCount(std::uint32_t count) {  // 7 bits a byte, the fourth byte has 8
    if (count < 0x80) return putByte(std::uint8_t(count));
    std::uint8_t bytes[4];
    int length = 0;
    if (count >= 0x200000) {
        bytes[length++] = std::uint8_t(count >> 22 | 0x80);
        bytes[length++] = std::uint8_t(count >> 15 | 0x80);
        bytes[length++] = std::uint8_t(count >> 8 | 0x80);
        bytes[length++] = std::uint8_t(count);
    } else {
        if (count >= 0x4000) bytes[length++] = std::uint8_t(count >> 14 | 0x80);
        bytes[length++] = std::uint8_t(count >> 7 | 0x80);
        bytes[length++] = std::uint8_t(count & 0x7F);
    }
    _out.insert(_out.end(), bytes, bytes + length);
}

void Writer::putReal(double real) {
    std::uint64_t bits = __builtin_bswap64(std::bit_cast<std::uint64_t>(real));
    auto* bytes = reinterpret_cast<const std::uint8_t*>(&bits);
    _out.insert(_out.end(), bytes, bytes + sizeof bits);
}

void Writer::putInteger(std::int64_t number) {
    constexpr std::int64_t LIMIT = 1 << 28;
    if (number >= -LIMIT && number < LIMIT) {
        putByte(INTEGER);
        return putCount(std::uint32_t(number) & 0x1FFFFFFF);
    }
    putByte(REAL);
    putReal(double(number));
}

void Writer::putText(std::string_view text) {
    if (!text.empty()) {  // the empty one is never in the table
        std::uint32_t known = _texts.find(text);
        if (known != Texts::NEW) return putCount(known << 1);
    }
    putCount(std::uint32_t(text.size()) << 1 | 1);
    auto* bytes = reinterpret_cast<const std::uint8_t*>(text.data());
    _out.insert(_out.end(), bytes, bytes + text.size());
}

bool Writer::putKnown(const void* identity) {
    auto [known, isNew] = _objects.try_emplace(identity, _objectCount);
    if (isNew) {
        ++_objectCount;
        return false;
    }
    putCount(known->second << 1);
    return true;
}

// ---- Values

void Writer::write(const Value& value) {
    Deeper deeper(_depth);
    switch (value.kind()) {
        case Value::Kind::absent: return putByte(ABSENT);
        case Value::Kind::null: return putByte(NONE);
        case Value::Kind::flag: return putByte(value.truthy() ? TRUE : FALSE);
        case Value::Kind::integer: return putInteger(value.toInt());
        case Value::Kind::real: putByte(REAL); return putReal(value.toReal());
        case Value::Kind::text: putByte(TEXT); return putText(value.text());
        case Value::Kind::date:
            putByte(DATE);
            putCount(1);
            ++_objectCount;
            return putReal(value.toDate().ms);
        case Value::Kind::bytes: {
            putByte(BYTES);
            if (putKnown(value.identity())) return;
            const Bytes& bytes = value.bytes();
            putCount(std::uint32_t(bytes.size()) << 1 | 1);
            _out.insert(_out.end(), bytes.begin(), bytes.end());
            return;
        }
        case Value::Kind::list:
            putByte(LIST);
            if (putKnown(value.identity())) return;
            putCount(std::uint32_t(value.size()) << 1 | 1);
            putText({});  // no named part
            for (const Value& item : value.items()) write(item);
            return;
        case Value::Kind::map: return putMap(value);
        case Value::Kind::object: return putRecord(*value.object());
    }
}

void Writer::putMap(const Value& map) {
    putByte(OBJECT);
    if (putKnown(map.identity())) return;
    putDescription(nullptr, map.className());
    for (const Value::Member& member : map.members()) {
        if (member.key.empty()) continue;  // it would end the object
        putText(member.key);
        write(member.value);
    }
    putText({});
}

void Writer::putDescription(const Type* type, std::string_view className) {
    for (std::uint32_t i = 0; i < _descriptions.size(); ++i)
        if (_descriptions[i].type == type && _descriptions[i].className == className)
            return putCount(i << 2 | 1);
    _descriptions.push_back({type, className});
    if (!type) {
        putCount(0b1011);  // free members only
        return putText(className);
    }
    putCount(std::uint32_t(type->fields.size()) << 4 | 0b0011);
    putText(className);
    for (const Field& field : type->fields) putText(field.name);
}

void Writer::putRecord(const Object& record) {
    putByte(OBJECT);
    if (putKnown(&record)) return;
    const Type& type = types().of(record);
    putDescription(&type, type.alias);
    for (const Field& field : type.fields) putField(*field.type, field.in(record));
}

void Writer::putField(const FieldType& type, const void* field) {
    switch (type.kind) {
        case FieldType::Kind::flag: return putByte(at<bool>(field) ? TRUE : FALSE);
        case FieldType::Kind::integer: return putInteger(at<std::int32_t>(field));
        case FieldType::Kind::count: return putInteger(at<std::uint32_t>(field));
        case FieldType::Kind::real: putByte(REAL); return putReal(at<Real>(field));
        case FieldType::Kind::value: return write(at<Value>(field));
        case FieldType::Kind::date: return write(at<Date>(field));
        case FieldType::Kind::text:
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
            Deeper deeper(_depth);
            return putRecord(*record);
        }
        case FieldType::Kind::list: {
            Deeper deeper(_depth);
            auto [item, count, none] = type.items(field);
            if (none) return putByte(NONE);
            putByte(LIST);
            ++_objectCount;
            putCount(std::uint32_t(count) << 1 | 1);
            putText({});
            for (; count--; item += type.itemSize) putField(*type.item, item);
        }
    }
}

}  // namespace rt::amf3
