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

// What the program knows about its records: their names, their fields and how to make one. Start-up fills the table,
// group by group, as Describe.hpp shows; the codec, skins, JSON documents and debug dumps read it.

namespace rt {

// How to read and write a field, or an item of a list, at its address.
struct FieldType {
    enum class Kind : std::uint8_t { flag, integer, count, real, date, text, secret, value, record, list };
    struct Items {
        std::byte* first = nullptr;
        std::size_t count = 0;
        bool none = false;  // the list is
    };

    Kind kind;
    // of a record, held by a Ref
    const std::type_info* record = nullptr;
    Object* (*get)(const void* ref) = nullptr;
    bool (*set)(void* ref, Object* object) = nullptr;  // false: it is of another class
    // of a list
    const FieldType* item = nullptr;
    std::size_t itemSize = 0;
    Items (*items)(const void* list) = nullptr;
    Items (*refill)(void* list, std::size_t count) = nullptr;  // with as many default items
    void (*clear)(void* list) = nullptr;                       // makes it none

    Value read(const void* field) const;
    void write(void* field, const Value& value) const;  // converts; throws when there is no way
};

struct Field {
    std::string_view name;
    const FieldType* type;
    std::ptrdiff_t offset;  // from the Object

    void* in(Object& object) const { return reinterpret_cast<std::byte*>(&object) + offset; }
    const void* in(const Object& object) const { return in(const_cast<Object&>(object)); }
};

struct Type {
    std::string name;   // qualified, or as it was given
    std::string alias;  // on the wire; empty: it has none
    const std::type_info* info;
    std::size_t size;
    Ref<Object> (*make)();
    std::vector<Field> fields;  // those of its bases first

    const Field* find(std::string_view field) const;
    Value get(const Object& object,
              std::string_view field) const;  // these two throw when there is no such field
    void set(Object& object, std::string_view field, const Value& value) const;
};

class Types {
public:
    template <class T>
    void add(std::string name = readableName(typeid(T).name()));  // after its bases; in Describe.hpp
    const Type* find(std::string_view name) const;
    const Type* find(const std::type_info& info) const;
    const Type& of(const Object& object) const;  // throws when its class was never described
    std::vector<const Type*> all() const;        // by name

private:
    friend class Aliases;
    void add(Type type, std::span<const std::type_info* const> bases, std::span<const Field> fields);

    std::unordered_map<std::type_index, std::unique_ptr<Type>> _types;
    std::map<std::string, const Type*, std::less<>> _byName;
};

// Names on the wire. A record without one is sent as an anonymous object; an answer without one stays a map.
class Aliases {
public:
    template <class T>
    void add(std::string_view alias = {}) {  // by default the class's simple name
        add(typeid(T), alias);
    }
    const Type* find(std::string_view alias) const;

private:
    void add(const std::type_info& info, std::string_view alias);

    std::map<std::string, const Type*, std::less<>> _types;
};

Types& types();
Aliases& aliases();

void fill(Object& record, const Value& members);  // by name; what the record does not have is passed over
Value membersOf(const Object& record);            // the way back: maps all through, secrets left out
std::string inspect(const Value& value);          // for logs and debugging; secrets stay hidden

}  // namespace rt
