#include "runtime/value/Value.hpp"

#include <algorithm>
#include <bit>
#include <limits>

#include "runtime/value/Number.hpp"

namespace rt {

// The virtual destructor of Shared lets drop() delete a Box without knowing T.
template <class T>
struct Value::Box final : Shared {
    explicit Box(T content) : content(std::move(content)) {}
    T content;
};

// Members in order of insertion. Large maps also have a table of positions, found by the key's hash.
struct Value::Map {
    static constexpr std::size_t SMALL = 12;

    // Compares key by key while there is no table, otherwise looks at a single slot chain.
    std::size_t find(std::string_view key) const {  // members.size() when there is none
        if (slots.empty()) {
            std::size_t at = 0;
            while (at < members.size() && members[at].key != key) ++at;
            return at;
        }
        std::uint32_t found = slots[slotOf(key)];
        return found ? found - 1 : members.size();
    }

    void set(std::string_view key, Value value) {
        std::size_t at = find(key);
        if (at < members.size()) {
            members[at].value = std::move(value);
            return;
        }
        members.push_back({std::string(key), std::move(value)});
        // Keeps at least half of the slots free. The 13th member creates 64 slots, which last for
        // 32 members; the 33rd makes it 256.
        if (members.size() > SMALL && members.size() * 2 > slots.size()) return index();
        // The key is new, so slotOf() gives the free slot for it; the size after the insertion
        // equals its position + 1.
        if (!slots.empty()) slots[slotOf(key)] = std::uint32_t(members.size());
    }

    void erase(std::string_view key) {
        std::size_t at = find(key);
        if (at == members.size()) return;
        members.erase(members.begin() + at);
        // Later members have moved down by one, so their stored positions are stale and the whole
        // table is rebuilt, or dropped at 12 members.
        index();
    }

    std::vector<Member> members;
    std::string className;

private:
    std::size_t slotOf(std::string_view key) const {  // the key's slot, or the free one that it would take
        std::size_t slot = std::hash<std::string_view>()(key);
        // The mask works because the number of slots is a power of two. It also wraps the search
        // round to the start, and the free half guarantees that the loop ends.
        while (std::uint32_t taken = slots[slot &= slots.size() - 1]) {
            if (members[taken - 1].key == key) break;
            ++slot;
        }
        return slot;
    }

    void index() {
        slots.clear();
        if (members.size() <= SMALL) return;
        slots.resize(std::bit_ceil(members.size() * 4));
        for (std::size_t at = 0; at < members.size(); ++at)
            slots[slotOf(members[at].key)] = std::uint32_t(at + 1);
    }

    std::vector<std::uint32_t> slots;  // position in `members` + 1; 0: free
};

// ---- Making and sharing

Value::Value(Date date) {
    // A date is kept as its number of milliseconds, which toReal() and toText() then use directly.
    if (date.isNone()) {
        _kind = Kind::null;
        return;
    }
    _kind = Kind::date;
    _content.real = date.ms / 1_ms;
}

Value::Value(std::string text) {
    keep(Kind::text, std::move(text));
}

// A text that was given but is empty stays a text; only none becomes null.
Value::Value(String text) : _kind(Kind::null) {
    if (!text.isNone()) keep(Kind::text, std::string(std::move(text)));
}

Value::Value(Bytes bytes) {
    keep(Kind::bytes, std::move(bytes));
}

Value::Value(Ref<Object> object) : _kind(Kind::null) {
    if (object) keep(Kind::object, std::move(object));
}

Value Value::list(std::vector<Value> items) {
    Value list;
    list.keep(Kind::list, std::move(items));
    return list;
}

Value Value::map(std::initializer_list<Member> members) {
    Value map;
    map.keep(Kind::map, Map());
    // With a duplicate key the last value wins, at the position of the first.
    for (const Member& member : members) map.set(member.key, member.value);
    return map;
}

// For a value that holds no Box yet, since an old one would not be released. The kind is set last:
// if the allocation throws, the destructor finds nothing to drop.
template <class T>
void Value::keep(Kind kind, T content) {
    _content.shared = new Box<T>(std::move(content));
    _kind = kind;
}

void Value::drop() {
    // fetch_sub() returns the count before the subtraction, so 1 means that this was the last
    // holder. The memory order makes changes by earlier holders visible before the deletion.
    if (_content.shared->holders.fetch_sub(1, std::memory_order_acq_rel) == 1) delete _content.shared;
}

// T must be the type that keep() stored for this kind, because the cast is unchecked. NONE is
// static, so a reference to it stays valid.
template <class T>
const T& Value::content(Kind kind) const {
    static const T NONE{};
    return _kind == kind ? static_cast<Box<T>*>(_content.shared)->content : NONE;
}

// ---- Conversions

std::int32_t Value::toInt() const {
    // Integers skip the detour through double; others are rounded toward zero, so the text "3.9"
    // gives 3.
    return _kind == Kind::integer ? _content.integer : wrapped(toReal());
}

// Null counts as 0, but absent falls to the default and gives NaN, as lists, maps, bytes and
// objects do.
double Value::toReal() const {
    switch (_kind) {
        case Kind::null: return 0;
        case Kind::flag: return _content.flag;
        case Kind::integer: return _content.integer;
        case Kind::real:
        case Kind::date: return _content.real;
        case Kind::text: return toNumber(text());
        default: return std::numeric_limits<double>::quiet_NaN();
    }
}

Date Value::toDate() const {
    // Texts are not parsed as dates; they give none, as do flags.
    return isNumber() || _kind == Kind::date ? Date{toReal() * 1_ms} : Date();
}

bool Value::truthy() const {
    switch (_kind) {
        case Kind::absent:
        case Kind::null: return false;
        case Kind::flag: return _content.flag;
        case Kind::integer: return _content.integer;
        // Both comparisons fail for NaN, which is thus false like 0.
        case Kind::real: return _content.real < 0 || _content.real > 0;
        case Kind::text: return !text().empty();
        default: return true;
    }
}

String Value::toText() const {
    switch (_kind) {
        case Kind::flag: return _content.flag ? "true" : "false";
        case Kind::integer:
        case Kind::real:
        case Kind::date: return numberText(toReal());
        case Kind::text: return text();
        // Gives none rather than an empty text, which lets printed() tell null from "".
        default: return {};
    }
}

std::string Value::printed() const {
    String text = toText();
    return text.isNone() ? "null" : text;
}

const std::string& Value::text() const {
    return content<std::string>(Kind::text);
}

const Bytes& Value::bytes() const {
    return content<Bytes>(Kind::bytes);
}

const Ref<Object>& Value::object() const {
    return content<Ref<Object>>(Kind::object);
}

// ---- Lists and maps

std::size_t Value::size() const {
    // A value that is neither list nor map is read as an empty list and has size 0.
    return isMap() ? content<Map>(Kind::map).members.size() : content<std::vector<Value>>(Kind::list).size();
}

Value Value::item(std::size_t index) const {
    auto& items = content<std::vector<Value>>(Kind::list);
    return index < items.size() ? items[index] : Value();
}

Value Value::operator[](std::string_view key) const {
    auto& map = content<Map>(Kind::map);
    std::size_t at = map.find(key);
    return at < map.members.size() ? map.members[at].value : Value();
}

Value::Range<Value> Value::items() const {
    // The range receives a copy of this value and so becomes a further holder of the list. Adding
    // items while iterating can still move them and leave its pointers dangling.
    return {*this, content<std::vector<Value>>(Kind::list)};
}

Value::Range<Value::Member> Value::members() const {
    return {*this, content<Map>(Kind::map).members};
}

std::vector<Value>& Value::editList() {
    if (!isList()) fail(0, "This value is no list");
    return static_cast<Box<std::vector<Value>>*>(_content.shared)->content;
}

Value::Map& Value::editMap() {
    if (!isMap()) fail(0, "This value is no map");
    return static_cast<Box<Map>*>(_content.shared)->content;
}

Value& Value::add(Value item) {
    editList().push_back(std::move(item));
    return *this;
}

Value& Value::set(std::string_view key, Value value) {
    editMap().set(key, std::move(value));
    return *this;
}

void Value::set(std::size_t index, Value item) {
    auto& items = editList();
    // Setting index 5 in a list of 2 makes it 6 long, with 2 to 4 absent.
    if (index >= items.size()) items.resize(index + 1);
    items[index] = std::move(item);
}

void Value::erase(std::size_t index) {
    auto& items = editList();
    // An index past the end changes nothing.
    if (index < items.size()) items.erase(items.begin() + index);
}

void Value::erase(std::string_view key) {
    editMap().erase(key);
}

const std::string& Value::className() const {
    return content<Map>(Kind::map).className;
}

void Value::setClassName(std::string name) {
    editMap().className = std::move(name);
}

// ---- Comparing

bool Value::operator==(const Value& other) const {
    // Comes before the comparison of kinds so that the integer 5 equals the real 5.0. NaN equals
    // nothing, not even itself.
    if (isNumber() && other.isNumber()) return toReal() == other.toReal();
    if (_kind != other._kind) return false;
    switch (_kind) {
        case Kind::flag: return _content.flag == other._content.flag;
        case Kind::date: return _content.real == other._content.real;
        case Kind::text: return text() == other.text();
        case Kind::bytes: return bytes() == other.bytes();
        case Kind::object: return object() == other.object();
        case Kind::list: return std::ranges::equal(items(), other.items());
        case Kind::map:
            // Members are looked up by key, so their order does not matter.
            return size() == other.size() && std::ranges::all_of(members(), [&](const Member& member) {
                       return other[member.key] == member.value;
                   });
        default: return true;
    }
}

// Flags, numbers, dates and texts of different kinds meet as doubles: true equals "1", while "abc"
// becomes NaN and equals no number. Two texts are compared as they are, so "5" differs from "5.0".
bool looseEquals(const Value& a, const Value& b) {
    // Handled first, because toReal() would make null equal to 0 and false.
    if (a.isNone() || b.isNone()) return a.isNone() && b.isNone();
    if (a.kind() == b.kind() || a.kind() > Value::Kind::text || b.kind() > Value::Kind::text) return a == b;
    return a.toReal() == b.toReal();
}

}  // namespace rt
