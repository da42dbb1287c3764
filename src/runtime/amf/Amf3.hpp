#pragma once
#include <deque>

#include "runtime/amf/Limits.hpp"
#include "runtime/record/Types.hpp"
#include "runtime/value/Value.hpp"

// AMF3, the binary format of the servers. Records are written and read field by field, under their alias; maps are
// anonymous objects. When a text, an object or a class description occurs again, only its index in a table is
// written. There is one table for each of the three.

namespace rt::amf3 {

Bytes write(const Value& value);
Value read(ByteView bytes);  // throws when they are damaged

// Appends values to `out`. AMF0 messages use it for their body.
class Writer {
public:
    explicit Writer(Bytes& out) : _out(out), _at(out.data() + out.size()), _end(_at) {}
    void write(const Value& value);

private:
    template <class T>
    class Numbers {  // the index of each thing that has been written
    public:
        static constexpr std::uint32_t NEW = ~0u;
        std::uint32_t find(T thing);             // its index; NEW: added just now
        void pass() { _things.emplace_back(); }  // skips an index

    private:
        struct Slot {
            std::uint32_t place = 0;  // index + 1; 0: free
            std::uint32_t hash = 0;
        };
        void grow();
        std::vector<T> _things;
        std::vector<Slot> _slots = std::vector<Slot>(256);
    };
    struct Description {
        const std::type_info* info = nullptr;  // null: describes maps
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
    bool putKnown(const void* identity);  // writes the index of a known object; false: it is new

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
    std::uint8_t *_at, *_end;  // the free part of `_out`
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
        const Type* type = nullptr;  // null: its objects become maps
        bool isDynamic = false;
        std::vector<std::string_view> names;  // for maps
        std::vector<const Field*> fields;     // for records; null: the class has no such field
        std::vector<bool> given;              // which fields of the class these are
    };
    struct Seen {                         // an object; once it is complete, later data may refer to it
        Value value = {};                 // either this is set
        Object* record = nullptr;         // or this
        const void* list = nullptr;       // or this, a list that is a field of a record
        const FieldType* type = nullptr;  // the type of that field
        std::size_t memory = 0;           // what a copy of it would take
        bool isComplete = false;
    };

    std::uint8_t takeByte();
    std::uint32_t takeCount();
    std::uint32_t takeBits();
    double takeReal();
    std::int32_t takeInteger();
    std::string_view takeText();
    std::string_view takeCopied();  // a text that the caller copies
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
    std::size_t reserve(std::size_t memory = 0);  // adds an object to _seen
    Seen& complete(std::size_t place);

    const std::uint8_t *_at, *_end;
    Budget& _budget;
    std::vector<std::string_view> _texts;  // parts of the input
    std::vector<Seen> _seen;
    std::deque<Description> _descriptions;
    int _depth = 0;
};

}  // namespace rt::amf3
