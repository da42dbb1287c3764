#pragma once
#include <deque>

#include "runtime/amf/Limits.hpp"
#include "runtime/record/Types.hpp"
#include "runtime/value/Value.hpp"

// The servers' binary form. Records travel under their alias, field by field, without a detour over values; a map is an
// anonymous object. Texts, objects and class descriptions that return are numbers into three tables.

namespace rt::amf3 {

Bytes write(const Value& value);
Value read(ByteView bytes);  // throws when they are damaged, and yields nothing half read

// What the older form switches to in the middle of a message.
class Writer {
public:
    explicit Writer(Bytes& out) : _out(out), _at(out.data() + out.size()), _end(_at) {}
    void write(const Value& value);

private:
    template <class T>
    class Numbers {  // in the order of writing, by which a thing returns
    public:
        static constexpr std::uint32_t NEW = ~0u;
        std::uint32_t find(T thing);             // NEW: it has just been added
        void pass() { _things.emplace_back(); }  // one that never returns

    private:
        struct Slot {
            std::uint32_t place = 0;  // number + 1; 0: free
            std::uint32_t hash = 0;
        };
        void grow();
        std::vector<T> _things;
        std::vector<Slot> _slots = std::vector<Slot>(256);
    };
    struct Description {
        const std::type_info* info = nullptr;  // none: of maps
        const Type* type = nullptr;
        std::string_view className = {};
    };

    void grow(std::size_t length);
    std::uint8_t* take(std::size_t length) {
        if (std::size_t(_end - _at) < length) grow(length);
        return std::exchange(_at, _at + length);
    }
    void putByte(std::uint8_t byte) { *take(1) = byte; }
    void putCount(std::uint32_t count);
    void putLength(std::size_t length);
    void putBits(double real);
    bool putKnown(const void* identity);  // as a number, when it has been written before

    void putValue(const Value& value);
    void putReal(double real);
    void putInteger(std::int64_t number);
    void putText(std::string_view text);
    void putDate(Date date);
    void putMap(const Value& map);
    void putMapDescription(std::string_view className);
    void putRecord(const Object& record);
    const Type& putDescription(const Object& record);
    void putField(const FieldType& type, const void* field);
    void putList(const FieldType& type, const void* field);

    Bytes& _out;
    std::uint8_t *_at, *_end;  // its free part
    Numbers<std::string_view> _texts;
    Numbers<const void*> _objects;
    std::vector<Description> _descriptions;
    int _depth = 0;
};

class Reader {
public:
    Reader(ByteView bytes, Budget& budget)
        : _at(bytes.data()), _end(bytes.data() + bytes.size()), _budget(budget) {}
    Value read();
    const std::uint8_t* position() const { return _at; }

private:
    struct Description {
        std::string_view className;
        const Type* type = nullptr;  // none: it becomes a map
        bool isDynamic = false;
        std::vector<std::string_view> names;  // of a map
        std::vector<const Field*> fields;     // of a record; none where the class lacks one
        std::vector<bool> given;              // which of its class's fields they are
    };
    struct Seen {                         // an object that later ones may refer to, once it is complete
        Value value = {};                 // either this
        Object* record = nullptr;         // or this
        const void* list = nullptr;       // or a field that is a list
        const FieldType* type = nullptr;  // of the field
        std::size_t memory = 0;
        bool isComplete = false;
    };

    std::uint8_t takeByte();
    std::uint32_t takeCount();
    std::uint32_t takeBits();
    double takeReal();
    std::int32_t takeInteger();
    std::string_view takeText();
    std::string_view takeCopied();  // a text that the caller will keep
    std::string_view takeBytes(std::size_t count);
    void checkItems(std::uint32_t count, std::size_t size);

    Value takeValue(std::uint8_t marker);
    Value takeObject(std::uint8_t marker);
    Value takeStructure();
    Value takeMap(const Description& description);
    Value takeList(std::uint32_t count);
    Value takeVector(std::uint8_t marker, std::uint32_t count);
    Value takeDictionary(std::uint32_t count);
    void takeMember(Value& map, std::string_view name);
    void takeMembers(Value& map, std::string_view name);
    Ref<Object> takeRecord(const Description& description);
    void takeField(const FieldType& type, void* field);
    void takeListField(const FieldType& type, void* field);
    void takeRecordField(const FieldType& type, void* field);
    const Description& takeDescription(std::uint32_t head);
    static const Field* fieldOf(const Type& type, std::string_view name, std::vector<bool>& given,
                                std::size_t guess = 0);

    Value seen(std::uint32_t index);
    std::size_t reserve(std::size_t memory = 0);  // its place among the objects
    Seen& complete(std::size_t place);

    const std::uint8_t *_at, *_end;
    Budget& _budget;
    std::vector<std::string_view> _texts;  // in the bytes
    std::vector<Seen> _seen;
    std::deque<Description> _descriptions;
    int _depth = 0;
};

}  // namespace rt::amf3
