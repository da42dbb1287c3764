#pragma once
#include <cstddef>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "runtime/value/Value.hpp"

// The table of all record classes: their names, their fields and how to create one. Start-up fills it, as
// Describe.hpp shows. The AMF codec, skins, JSON documents and debug output read it.

namespace rt {

// How to read and write a field, or an item of a list, at its address.
struct FieldType {
    enum class Kind : std::uint8_t { flag, integer, count, real, date, text, secret, value, record, list };
    struct Items {
        std::byte* first = nullptr;
        std::size_t count = 0;
        bool none = false;  // the list is none, not just empty
    };

    Kind kind;
    // For Kind::record; the field is a Ref.
    const std::type_info* record = nullptr;
    Object* (*get)(const void* ref) = nullptr;
    bool (*set)(void* ref, Object* object) = nullptr;  // false: the object is of another class
    // For Kind::list.
    const FieldType* item = nullptr;
    std::size_t itemSize = 0;
    Items (*items)(const void* list) = nullptr;
    Items (*refill)(void* list, std::size_t count) = nullptr;  // replaces all items by `count` default ones
    void (*clear)(void* list) = nullptr;                       // makes the list none

    Value read(const void* field) const;
    void write(void* field, const Value& value) const;  // converts the value; throws if it can't
};

struct Field {
    std::string_view name;
    const FieldType* type;
    std::ptrdiff_t offset;  // in bytes, from the record's base class Object

    void* in(Object& object) const { return reinterpret_cast<std::byte*>(&object) + offset; }
    const void* in(const Object& object) const { return in(const_cast<Object&>(object)); }
};

struct Type {
    std::string name;   // with namespaces, or as given to add()
    std::string alias;  // the name in AMF messages; empty: none
    const std::type_info* info;
    std::size_t size;
    Ref<Object> (*make)();
    std::vector<Field> fields;  // inherited ones first

    const Field* find(std::string_view field) const;
    // These two throw when there is no such field.
    Value get(const Object& object, std::string_view field) const;
    void set(Object& object, std::string_view field, const Value& value) const;
};

class Types {
public:
    template <class T>
    void add(std::string name = readableName(typeid(T).name()));  // base classes first; see Describe.hpp
    const Type* find(std::string_view name) const;
    const Type* find(const std::type_info& info) const;
    const Type& of(const Object& object) const;  // throws when its class was never described
    std::vector<const Type*> all() const;        // sorted by name

private:
    friend class Aliases;
    void add(Type type, std::span<const std::type_info* const> bases, std::span<const Field> fields);

    std::unordered_map<std::type_index, std::unique_ptr<Type>> _types;
    std::map<std::string, const Type*, std::less<>> _byName;
};

// The names of record classes in AMF messages. A record without an alias is sent as an anonymous object. A received
// object whose class name is no alias becomes a map.
class Aliases {
public:
    template <class T>
    void add(std::string_view alias = {}) {  // by default the class name without namespaces
        add(typeid(T), alias);
    }
    const Type* find(std::string_view alias) const;

private:
    void add(const std::type_info& info, std::string_view alias);

    std::map<std::string, const Type*, std::less<>> _types;
};

Types& types();
Aliases& aliases();

void fill(Object& record, const Value& members);  // sets fields by name; ignores members that are no fields
Value membersOf(const Object& record);            // the reverse, also for nested records; omits secrets
std::string inspect(const Value& value);          // for logs and debugging; secrets stay hidden

}  // namespace rt
