#include <bit>
#include <cstring>

#include "runtime/amf/Amf3.hpp"
#include "runtime/amf/Markers.hpp"
#include "runtime/object/Secret.hpp"
#include "runtime/record/Record.hpp"

namespace rt::amf3 {

namespace {

// An item may take one byte here and forty in memory, so their number is limited, too.
constexpr std::size_t MOST_ITEMS = 1 << 22;

[[noreturn]] void failDamaged(const char* what) {
    fail(0, std::string("Damaged data: ") + what);
}

template <class T>
T& at(void* field) {
    return *static_cast<T*>(field);
}

}  // namespace

Value read(ByteView bytes) {
    return Reader(bytes).read();
}

Value Reader::read() {
    return takeValue(takeByte());
}

// ---- Plain parts

std::uint8_t Reader::takeByte() {
    if (_at == _end) failDamaged("they end too early");
    return *_at++;
}

std::string_view Reader::takeBytes(std::size_t count) {
    if (count > std::size_t(_end - _at)) failDamaged("they end too early");
    return {reinterpret_cast<const char*>(std::exchange(_at, _at + count)), count};
}

std::uint32_t Reader::takeCount() {
    std::uint32_t count = takeByte();
    if (count < 0x80) return count;
    count &= 0x7F;
    for (int i = 0; i < 2; ++i) {
        std::uint8_t byte = takeByte();
        count = count << 7 | (byte & 0x7F);
        if (byte < 0x80) return count;
    }
    return count << 8 | takeByte();
}

double Reader::takeReal() {
    std::uint64_t bits;
    std::memcpy(&bits, takeBytes(sizeof bits).data(), sizeof bits);
    return std::bit_cast<double>(__builtin_bswap64(bits));
}

std::int32_t Reader::takeInteger() {
    return std::int32_t(takeCount() << 3) >> 3;  // 29 bits with a sign
}

std::string_view Reader::takeText() {
    std::uint32_t head = takeCount();
    if (!(head & 1)) {
        if (head >> 1 >= _texts.size()) failDamaged("a text that was never there");
        return _texts[head >> 1];
    }
    std::string_view text = takeBytes(head >> 1);
    if (!text.empty()) _texts.push_back(text);
    return text;
}

void Reader::checkItems(std::uint32_t count) {
    _items += count;
    if (count > std::size_t(_end - _at) || _items > MOST_ITEMS) failDamaged("a list of impossible length");
}

// ---- Values

Value Reader::takeValue(std::uint8_t marker) {
    switch (marker) {
        case ABSENT: return {};
        case NONE: return nullptr;
        case FALSE: return false;
        case TRUE: return true;
        case INTEGER: return takeInteger();
        case REAL: return takeReal();
        case TEXT: return takeText();
        default: return takeObject(marker);
    }
}

Value Reader::seen(std::uint32_t index) const {
    if (index >= _seen.size()) failDamaged("an object that was never there");
    const Seen& seen = _seen[index];
    if (seen.record) return Ref<Object>(seen.record);
    if (seen.type) return seen.type->read(seen.field);
    if (seen.value.isAbsent()) failDamaged("an object within itself");
    return seen.value;
}

std::size_t Reader::reserve() {
    _seen.emplace_back();
    return _seen.size() - 1;
}

Value Reader::keep(std::size_t place, Value value) {
    return _seen[place].value = std::move(value);
}

Value Reader::takeObject(std::uint8_t marker) {
    Deeper deeper(_depth);
    if (marker > DICTIONARY) failDamaged("an unknown marker");
    if (marker == OBJECT) return takeStructure();
    std::uint32_t head = takeCount();
    if (!(head & 1)) return seen(head >> 1);
    std::uint32_t count = head >> 1;

    if (marker == LIST) return takeList(count);
    if (marker == DICTIONARY) return takeDictionary(count);
    if (marker >= INTEGERS && marker <= OBJECTS) return takeVector(marker, count);
    Value value;
    if (marker == DATE)
        value = Date{takeReal()};
    else if (std::string_view content = takeBytes(count); marker == BYTES)
        value = Bytes(content.begin(), content.end());
    else
        value = content;  // XML
    return keep(reserve(), value);
}

Value Reader::takeList(std::uint32_t count) {
    checkItems(count);
    std::size_t place = reserve();
    std::string_view name = takeText();
    if (!name.empty()) {  // with a named part it is a map, whose items are named by their numbers
        Value map = Value::map();
        for (; !name.empty(); name = takeText()) map.set(name, read());
        for (std::uint32_t i = 0; i < count; ++i) map.set(std::to_string(i), read());
        return keep(place, map);
    }
    Value list = Value::list();
    for (std::uint32_t i = 0; i < count; ++i) list.add(read());
    return keep(place, list);
}

Value Reader::takeVector(std::uint8_t marker, std::uint32_t count) {
    takeByte();  // whether its length is fixed
    if (marker == OBJECTS) takeText();
    checkItems(count);
    std::size_t place = reserve();
    Value list = Value::list();
    for (std::uint32_t i = 0; i < count; ++i) {
        if (marker == OBJECTS)
            list.add(read());
        else if (marker == REALS)
            list.add(takeReal());
        else {
            std::uint32_t bits;
            std::memcpy(&bits, takeBytes(sizeof bits).data(), sizeof bits);
            bits = __builtin_bswap32(bits);
            list.add(marker == INTEGERS ? Value(std::int32_t(bits)) : Value(bits));
        }
    }
    return keep(place, list);
}

Value Reader::takeDictionary(std::uint32_t count) {
    takeByte();  // how its keys are held
    checkItems(count);
    std::size_t place = reserve();
    Value map = Value::map();
    for (std::uint32_t i = 0; i < count; ++i) {
        std::string key = read().printed();
        map.set(key, read());
    }
    return keep(place, map);
}

// ---- Structures

const Reader::Description& Reader::takeDescription(std::uint32_t head) {
    if (!(head & 0b10)) {
        if (head >> 2 >= _descriptions.size()) failDamaged("a class that was never there");
        return _descriptions[head >> 2];
    }
    if (head & 0b100) failDamaged("a class that writes itself");
    std::uint32_t count = head >> 4;
    checkItems(count);
    Description& description = _descriptions.emplace_back();
    description.isDynamic = head & 0b1000;
    description.className = takeText();
    description.type = description.className.empty() ? nullptr : aliases().find(description.className);
    for (std::uint32_t i = 0; i < count; ++i) {
        std::string_view name = takeText();
        if (!description.type) {
            description.names.push_back(name);
            continue;
        }
        auto& fields = description.type->fields;  // mostly in the same order
        bool isNext = i < fields.size() && fields[i].name == name;
        description.fields.push_back(isNext ? &fields[i] : description.type->find(name));
    }
    return description;
}

Value Reader::takeStructure() {
    std::uint32_t head = takeCount();
    if (!(head & 1)) return seen(head >> 1);
    const Description& description = takeDescription(head);
    return description.type ? Value(takeRecord(description)) : takeMap(description);
}

Value Reader::takeMap(const Description& description) {
    std::size_t place = reserve();
    Value map = Value::map();
    if (!description.className.empty()) map.setClassName(std::string(description.className));
    for (std::string_view name : description.names) map.set(name, read());
    if (description.isDynamic)
        for (std::string_view name = takeText(); !name.empty(); name = takeText()) map.set(name, read());
    return keep(place, map);
}

Ref<Object> Reader::takeRecord(const Description& description) {
    if (!description.type->make) failDamaged("a class that nobody can make");
    Ref<Object> record = description.type->make();
    std::size_t place = reserve();
    for (const Field* field : description.fields) {
        if (field)
            takeField(*field->type, field->in(*record));
        else
            read();
    }
    if (description.isDynamic)
        for (std::string_view name = takeText(); !name.empty(); name = takeText()) {
            const Field* field = description.type->find(name);
            Value value = read();
            if (field) field->type->write(field->in(*record), value);
        }
    _seen[place].record = record.get();
    return record;
}

void Reader::takeField(const FieldType& type, void* field) {
    std::uint8_t marker = takeByte();
    switch (type.kind) {  // the ways that nearly all fields take
        case FieldType::Kind::integer:
            if (marker != INTEGER) break;
            at<std::int32_t>(field) = takeInteger();
            return;
        case FieldType::Kind::count:
            if (marker != INTEGER) break;
            at<std::uint32_t>(field) = std::uint32_t(takeInteger());
            return;
        case FieldType::Kind::real:
            if (marker != REAL) break;
            at<Real>(field) = takeReal();
            return;
        case FieldType::Kind::text:
            if (marker != TEXT) break;
            at<String>(field) = takeText();
            return;
        case FieldType::Kind::secret:
            if (marker != TEXT) break;
            at<Secret>(field) = Secret(takeText());
            return;
        case FieldType::Kind::list:
            if (marker != LIST) break;
            return takeListField(type, field);
        case FieldType::Kind::record:
            if (marker != OBJECT) break;
            return takeRecordField(type, field);
        default: break;
    }
    type.write(field, takeValue(marker));
}

void Reader::takeListField(const FieldType& type, void* field) {
    Deeper deeper(_depth);
    std::uint32_t head = takeCount();
    if (!(head & 1)) return type.write(field, seen(head >> 1));
    checkItems(head >> 1);
    if (!takeText().empty()) failDamaged("a list with named items");
    std::size_t place = reserve();
    auto [item, count, none] = type.refill(field, head >> 1);
    for (; count--; item += type.itemSize) takeField(*type.item, item);
    _seen[place].type = &type;
    _seen[place].field = field;
}

void Reader::takeRecordField(const FieldType& type, void* field) {
    Deeper deeper(_depth);
    std::uint32_t head = takeCount();
    if (!(head & 1)) return type.write(field, seen(head >> 1));
    const Description& description = takeDescription(head);
    if (!description.type) return type.write(field, takeMap(description));
    Ref<Object> record = takeRecord(description);
    if (!type.set(field, record.get())) failDamaged("a record of another class than its field");
}

}  // namespace rt::amf3
