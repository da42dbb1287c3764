/*
 * Turns AMF3 bytes into values and records, led by the marker before each value. takeValue reads
 * plain values and hands the rest to takeObject, while takeField writes the common kinds straight
 * into a record's fields. The tables _texts, _seen and _descriptions fill in the order of the
 * input, and later indexes count on that order, so an object reserves its place before its content
 * is read. Counts are checked against the bytes left or charged to the budget before memory is
 * taken for them.
 */
#include <bit>
#include <cstring>

#include "runtime/amf/Amf3.hpp"
#include "runtime/amf/Markers.hpp"
#include "runtime/object/Secret.hpp"
#include "runtime/record/Record.hpp"

namespace rt::amf3 {

namespace {

[[noreturn]] void failDamaged(const char* what) {
    fail(0, std::string("Damaged data: ") + what);
}

template <class T>
T& at(void* field) {
    return *static_cast<T*>(field);
}

}  // namespace

Value read(ByteView bytes) {
    Budget budget;
    return Reader(bytes, budget).read();
}

// ---- Plain parts

std::uint8_t Reader::takeByte() {
    if (_at == _end) failDamaged("they end too early");
    return *_at++;
}

std::string_view Reader::takeBytes(std::size_t count) {
    // Compares with the bytes that are left, because _at + count could point far beyond the input
    // before it was ever tested.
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
    // The fourth byte has no flag and gives all its 8 bits, which makes 3 * 7 + 8 = 29. The bytes
    // 81 80 00 stop at the third and give 16384.
    return count << 8 | takeByte();
}

std::uint32_t Reader::takeBits() {
    std::uint32_t bits;
    std::memcpy(&bits, takeBytes(sizeof bits).data(), sizeof bits);
    // The input has the highest byte first; the swap expects a machine that stores the lowest
    // first.
    return __builtin_bswap32(bits);
}

double Reader::takeReal() {
    std::uint64_t bits;
    std::memcpy(&bits, takeBytes(sizeof bits).data(), sizeof bits);
    return std::bit_cast<double>(__builtin_bswap64(bits));
}

std::int32_t Reader::takeInteger() {
    // The left shift brings bit 28 to the place of the sign, and the shift back spreads it:
    // 0x1FFFFFFF becomes 0xFFFFFFF8 and then -1.
    return std::int32_t(takeCount() << 3) >> 3;  // 29 bits with a sign
}

std::string_view Reader::takeText() {
    std::uint32_t head = takeCount();
    // The lowest bit chooses: head 4 means the text with index 2, head 7 means that 3 new bytes
    // follow.
    if (!(head & 1)) {
        if (head >> 1 >= _texts.size()) failDamaged("a text that was never there");
        return _texts[head >> 1];
    }
    std::string_view text = takeBytes(head >> 1);
    // An empty text gets no index. Adding it to the table would shift the index of every later
    // text.
    if (text.empty()) return text;
    _budget.take(sizeof text);
    _texts.push_back(text);
    return text;
}

std::string_view Reader::takeCopied() {
    std::string_view text = takeText();
    // Charged at each use, also when the text came from the table: a reference of a few bytes can
    // stand for a long text that is copied again.
    _budget.take(text.size());
    return text;
}

void Reader::checkItems(std::uint32_t count, std::size_t size) {
    // An item takes at least one byte of input, so a count above the bytes left cannot be true.
    // This must run before the caller makes room for the items.
    if (count > std::size_t(_end - _at)) failDamaged("a list of impossible length");
    _budget.take(count * size);
}

// ---- Objects that may return

std::size_t Reader::reserve(std::size_t memory) {
    Seen& seen = _seen.emplace_back();
    // Holds the budget at the start until complete() subtracts what is left at the end. With 1000
    // at the start and 700 at the end, the object took 300, including everything inside it.
    seen.memory = _budget.left();
    _budget.take(memory + EACH);
    // An index, not a reference, because objects read in the meantime are added to _seen and may
    // move its items.
    return _seen.size() - 1;
}

Reader::Seen& Reader::complete(std::size_t place) {
    Seen& seen = _seen[place];
    seen.memory -= _budget.left();
    seen.isComplete = true;
    return seen;
}

Value Reader::seen(std::uint32_t index) {
    if (index >= _seen.size()) failDamaged("an object that was never there");
    const Seen& seen = _seen[index];
    // Before complete() the entry has no content yet, and its memory still holds the starting
    // budget.
    if (!seen.isComplete) failDamaged("an object within itself");
    // A reference costs as much as the object did. Lists that each refer twice to the one before
    // thus double the charge at each level, however short the input is.
    _budget.take(seen.memory);
    if (seen.record) return Ref<Object>(seen.record);
    // A list field has no Value of its own, so one is made from the field when it is asked for.
    return seen.list ? seen.type->read(seen.list) : seen.value;
}

// ---- Values

Value Reader::read() {
    return takeValue(takeByte());
}

Value Reader::takeValue(std::uint8_t marker) {
    switch (marker) {
        case ABSENT: return {};
        case NONE: return nullptr;
        case FALSE: return false;
        case TRUE: return true;
        case INTEGER: return takeInteger();
        case REAL: return takeReal();
        case TEXT: _budget.take(EACH); return takeCopied();
        default: return takeObject(marker);
    }
}

Value Reader::takeObject(std::uint8_t marker) {
    Deeper deeper(_depth);
    if (marker > DICTIONARY) failDamaged("an unknown marker");
    // A structure's head has more flags than the one tested below, so takeStructure reads it
    // itself.
    if (marker == OBJECT) return takeStructure();
    std::uint32_t head = takeCount();
    if (!(head & 1)) return seen(head >> 1);
    std::uint32_t count = head >> 1;

    if (marker == LIST) return takeList(count);
    if (marker == DICTIONARY) return takeDictionary(count);
    if (marker >= INTEGERS && marker <= OBJECTS) return takeVector(marker, count);
    // For a date, the bits above the flag are no length, so they are not charged.
    std::size_t place = reserve(marker == DATE ? 0 : count);
    Value value;
    if (marker == DATE)
        value = Date{takeReal() * 1_ms};
    else if (std::string_view content = takeBytes(count); marker == BYTES)
        value = Bytes(content.begin(), content.end());
    else
        value = content;  // XML
    return complete(place).value = value;
}

Value Reader::takeList(std::uint32_t count) {
    std::size_t place = reserve();
    checkItems(count, sizeof(Value));
    std::string_view name = takeText();
    if (!name.empty()) {  // with named members it becomes a map; its items are named by their index
        Value map = Value::map();
        takeMembers(map, name);
        for (std::uint32_t i = 0; i < count; ++i) takeMember(map, std::to_string(i));
        return complete(place).value = map;
    }
    std::vector<Value> items(count);
    for (Value& item : items) item = read();
    return complete(place).value = Value::list(std::move(items));
}

Value Reader::takeVector(std::uint8_t marker, std::uint32_t count) {
    takeByte();  // whether its length is fixed
    // The name of the item class is not used, but it must be read: it may enter _texts, and later
    // indexes count it.
    if (marker == OBJECTS) takeText();
    std::size_t place = reserve();
    checkItems(count, sizeof(Value));
    std::vector<Value> items(count);
    for (Value& item : items) {
        switch (marker) {
            case INTEGERS: item = std::int32_t(takeBits()); break;
            case COUNTS: item = takeBits(); break;
            case REALS: item = takeReal(); break;
            default: item = read();
        }
    }
    return complete(place).value = Value::list(std::move(items));
}

Value Reader::takeDictionary(std::uint32_t count) {
    takeByte();  // whether its keys are weak references
    std::size_t place = reserve();
    // Only the count is checked here, since takeMember charges each entry as it comes.
    checkItems(count, 0);
    // The key is read as an argument and so before takeMember reads the value, which is their
    // order in the input. Keys of any kind become text.
    Value map = Value::map();
    while (count--) takeMember(map, read().printed());
    return complete(place).value = map;
}

void Reader::takeMember(Value& map, std::string_view name) {
    _budget.take(EACH + name.size());
    map.set(name, read());
}

// Reads dynamic members, which end with an empty name.
void Reader::takeMembers(Value& map, std::string_view name) {
    for (; !name.empty(); name = takeText()) takeMember(map, name);
}

// ---- Structures

const Reader::Description& Reader::takeDescription(std::uint32_t head) {
    // Bit 1 says whether a new description follows. If not, the bits from 2 up are an index:
    // 0b1001 means the class with index 2.
    if (!(head & 0b10)) {
        if (head >> 2 >= _descriptions.size()) failDamaged("a class that was never there");
        return _descriptions[head >> 2];
    }
    if (head & 0b100) failDamaged("a class that writes itself");
    // Bit 3 marks dynamic members and the number of fixed names starts at bit 4, so 0b101011 means
    // two names and then dynamic members.
    std::uint32_t count = head >> 4;
    checkItems(count, sizeof(std::string_view));
    _budget.take(sizeof(Description));
    // The reference stays valid while the objects of this class are read, even if they bring new
    // descriptions, because a deque does not move its items when it grows at the end. A vector
    // would.
    Description& description = _descriptions.emplace_back();
    description.isDynamic = head & 0b1000;
    description.className = takeText();
    description.type = description.className.empty() ? nullptr : aliases().find(description.className);
    // Without a known type the names themselves are kept, and the objects become maps.
    if (!description.type) {
        description.names.resize(count);
        for (std::string_view& name : description.names) name = takeText();
        return description;
    }
    description.given.resize(description.type->fields.size());
    for (std::uint32_t i = 0; i < count; ++i)
        description.fields.push_back(fieldOf(*description.type, takeText(), description.given, i));
    return description;
}

// Finds a field by its name, and first tries the one at `guess`. A field may be given only once: if it is a list,
// later data may refer to it, so it must not change.
const Field* Reader::fieldOf(const Type& type, std::string_view name, std::vector<bool>& given,
                             std::size_t guess) {
    bool isRight = guess < type.fields.size() && type.fields[guess].name == name;
    const Field* field = isRight ? &type.fields[guess] : type.find(name);
    if (!field) return nullptr;
    // The index comes from the field's address, so type.find() must return an element of
    // type.fields. For a vector<bool>, auto gives a proxy: setting mark changes `given` itself.
    auto mark = given[field - type.fields.data()];
    if (mark) failDamaged("a field given twice");
    mark = true;
    return field;
}

Value Reader::takeStructure() {
    std::uint32_t head = takeCount();
    if (!(head & 1)) return seen(head >> 1);
    const Description& description = takeDescription(head);
    return description.type ? Value(takeRecord(description)) : takeMap(description);
}

Value Reader::takeMap(const Description& description) {
    std::size_t place = reserve(description.className.size());
    Value map = Value::map();
    if (!description.className.empty()) map.setClassName(std::string(description.className));
    for (std::string_view name : description.names) takeMember(map, name);
    if (description.isDynamic) takeMembers(map, takeText());
    return complete(place).value = map;
}

Ref<Object> Reader::takeRecord(const Description& description) {
    if (!description.type->make) failDamaged("a class that nobody can make");
    std::size_t place = reserve(description.type->size);
    Ref<Object> record = description.type->make();
    auto take = [&](const Field* field) {
        // The value of an unknown field is still read and dropped. Otherwise the next field would
        // start at the wrong byte, and the tables would miss entries.
        if (field)
            takeField(*field->type, field->in(*record));
        else
            read();
    };
    for (const Field* field : description.fields) take(field);
    if (description.isDynamic) {
        // A copy, because dynamic names belong to this object alone. Marks left in the shared
        // description would make the next object of the class fail.
        std::vector<bool> given = description.given;
        for (std::string_view name = takeText(); !name.empty(); name = takeText())
            take(fieldOf(*description.type, name, given));
    }
    complete(place).record = record.get();
    return record;
}

void Reader::takeField(const FieldType& type, void* field) {
    std::uint8_t marker = takeByte();
    switch (type.kind) {  // shortcuts for nearly all fields
        case FieldType::Kind::integer:
            // Any other marker, such as REAL for a whole number, leaves the switch, and the
            // general way at the end reads it.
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
            at<String>(field) = takeCopied();
            return;
        case FieldType::Kind::secret:
            if (marker != TEXT) break;
            at<Secret>(field) = Secret(takeCopied());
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
    std::size_t place = reserve();
    // Charges for the items at their size in the field, before refill() makes room for them.
    checkItems(head >> 1, type.itemSize);
    if (!takeText().empty()) failDamaged("a list with named items");
    auto [item, count, none] = type.refill(field, head >> 1);
    for (; count--; item += type.itemSize) takeField(*type.item, item);
    // Fetched only now, since reading the items may have moved _seen. The entry points to the
    // field instead of holding a copy.
    Seen& seen = complete(place);
    seen.list = field;
    seen.type = &type;
}

void Reader::takeRecordField(const FieldType& type, void* field) {
    Deeper deeper(_depth);
    std::uint32_t head = takeCount();
    if (!(head & 1)) return type.write(field, seen(head >> 1));
    const Description& description = takeDescription(head);
    Ref<Object> record = description.type ? takeRecord(description) : nullptr;
    // A class without a known type ends here too, before its members are read: a map cannot stand
    // in a record field.
    if (!record || !type.set(field, record.get())) failDamaged("a record of another class than its field");
}

}  // namespace rt::amf3
