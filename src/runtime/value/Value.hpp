#pragma once
#include <atomic>
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/object/Object.hpp"
#include "runtime/value/Bytes.hpp"
#include "runtime/value/Date.hpp"
#include "runtime/value/String.hpp"

// The dynamic type, for data from servers, stores, skins and extensions whose kind is known only at run time. Copies
// are cheap and share their list, map or bytes: a change through one copy shows in all. Conversions never throw.

namespace rt {

class Value {
public:
    enum class Kind : std::uint8_t {
        absent,
        null,
        flag,
        integer,
        real,
        date,
        text,
        bytes,
        list,
        map,
        object
    };
    struct Member;
    template <class T>
    class Range;

    Value() = default;  // absent
    Value(std::nullptr_t) : _kind(Kind::null) {}
    template <std::same_as<bool> T>  // a plain bool parameter would accept pointers
    Value(T flag) : _kind(Kind::flag) {
        _content.flag = flag;
    }
    template <std::integral T>
    requires(!std::same_as<T, bool>) Value(T number)
        : _kind(Kind::integer) {  // a real when the number needs more than 32 bits
        _content.integer = std::int32_t(number);
        if (!std::in_range<std::int32_t>(number)) *this = double(number);
    }
    Value(double number) : _kind(Kind::real) { _content.real = number; }
    Value(Date date);  // null when it is none
    Value(const char* text) : Value(std::string(text)) {}
    Value(std::string_view text) : Value(std::string(text)) {}
    Value(std::string text);
    Value(String text);  // null when it is none
    Value(Bytes bytes);
    Value(Ref<Object> object);  // null when it is none
    template <class T>
    Value(const Ref<T>& object) : Value(object.template as<Object>()) {}

    static Value list(std::vector<Value> items = {});
    static Value map(std::initializer_list<Member> members = {});

    Value(const Value& other) : _content(other._content), _kind(other._kind) {
        if (isShared()) _content.shared->holders.fetch_add(1, std::memory_order_relaxed);
    }
    Value(Value&& other) noexcept
        : _content(other._content), _kind(std::exchange(other._kind, Kind::absent)) {}
    Value& operator=(Value other) & noexcept {  // not for the copy that operator[] returns
        std::swap(_content, other._content);
        std::swap(_kind, other._kind);
        return *this;
    }
    ~Value() {
        if (isShared()) drop();
    }

    Kind kind() const { return _kind; }
    bool isAbsent() const { return _kind == Kind::absent; }
    bool isNone() const { return _kind <= Kind::null; }  // absent or null
    bool isNumber() const { return _kind == Kind::integer || _kind == Kind::real; }
    bool isText() const { return _kind == Kind::text; }
    bool isList() const { return _kind == Kind::list; }
    bool isMap() const { return _kind == Kind::map; }

    std::int32_t toInt() const;
    std::uint32_t toUint() const { return std::uint32_t(toInt()); }
    double toReal() const;
    Date toDate() const;  // from a date or a number of milliseconds
    bool truthy() const;
    String toText() const;
    std::string printed() const;  // as toText(), but "null" when there is none

    // The content without conversion. A value of another kind gives an empty text, empty bytes or null.
    const std::string& text() const;
    const Bytes& bytes() const;
    template <class T>
    Ref<T> as() const {  // a record; null when it is no T
        return object().template as<T>();
    }
    const Ref<Object>& object() const;

    // Lists and maps. A missing item reads as absent, and so does every item of a value that is no list or map.
    // Changes to such a value throw.
    std::size_t size() const;
    Value operator[](std::integral auto index) const {
        return std::in_range<std::size_t>(index) ? item(std::size_t(index)) : Value();
    }
    Value operator[](std::string_view key) const;
    Value operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    Range<Value> items() const;
    Range<Member> members() const;  // in order of insertion

    Value& add(Value item);                         // returns *this
    Value& set(std::string_view key, Value value);  // returns *this
    void set(std::size_t index, Value item);        // fills a gap before it with absent items
    void erase(std::size_t index);
    void erase(std::string_view key);

    // A record of a class that is unknown here arrives as a map. This is the name of that class.
    const std::string& className() const;
    void setClassName(std::string name);

    // Equal for all copies that share their content; null for flags, numbers and dates.
    const void* identity() const { return isShared() ? _content.shared : nullptr; }

    // The same data: numbers by their value, lists and maps item by item, records by identity.
    bool operator==(const Value& other) const;

private:
    struct Shared {
        virtual ~Shared() = default;
        std::atomic<std::uint32_t> holders = 1;  // atomic, since a worker thread may hold a copy
    };
    template <class T>
    struct Box;
    struct Map;

    bool isShared() const { return _kind >= Kind::text; }
    void drop();
    template <class T>
    void keep(Kind kind, T content);
    template <class T>
    const T& content(Kind kind) const;
    Value item(std::size_t index) const;
    std::vector<Value>& editList();
    Map& editMap();

    union {
        bool flag;
        std::int32_t integer;
        double real;
        Shared* shared;
    } _content = {};
    Kind _kind = Kind::absent;
};

struct Value::Member {
    std::string key;
    Value value;
};

// Keeps the list or map alive while it is iterated: for (const Value& offer : json::parse(text)["offers"].items())
template <class T>
class Value::Range {
public:
    Range(Value owner, const std::vector<T>& all)
        : _owner(std::move(owner)), _begin(all.data()), _end(all.data() + all.size()) {}
    const T* begin() const { return _begin; }
    const T* end() const { return _end; }

private:
    Value _owner;
    const T *_begin, *_end;
};

// Compares converted values: 5 equals "5", a flag counts as 0 or 1, null equals absent.
bool looseEquals(const Value& a, const Value& b);

}  // namespace rt
