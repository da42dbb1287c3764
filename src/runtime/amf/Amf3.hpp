#pragma once
#include <deque>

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
    explicit Writer(Bytes& out) : _out(out) {}
    void write(const Value& value);

private:
    class Texts {  // where each text stands in the table
    public:
        std::uint32_t find(std::string_view text);  // NEW: it has just been added
        static constexpr std::uint32_t NEW = ~0u;

    private:
        void grow();
        std::vector<std::string_view> _texts;
        std::vector<std::uint32_t> _slots = std::vector<std::uint32_t>(64);  // position + 1; 0: free
    };
    struct Description {
        const Type* type;  // none: of maps
        std::string_view className;
    };

    void putByte(std::uint8_t byte) { _out.push_back(byte); }
    void putCount(std::uint32_t count);
    void putReal(double real);
    void putInteger(std::int64_t number);
    void putText(std::string_view text);
    void putField(const FieldType& type, const void* field);
    void putRecord(const Object& record);
    void putDescription(const Type* type, std::string_view className);
    void putMap(const Value& map);
    bool putKnown(const void* identity);  // as a number, when it has been written before

    Bytes& _out;
    Texts _texts;
    std::unordered_map<const void*, std::uint32_t> _objects;
    std::uint32_t _objectCount = 0;
    std::vector<Description> _descriptions;
    int _depth = 0;
};

class Reader {
public:
    explicit Reader(ByteView bytes) : _at(bytes.data()), _end(bytes.data() + bytes.size()) {}
    Value read();
    const std::uint8_t* position() const { return _at; }

private:
    struct Description {
        std::string_view className;
        const Type* type = nullptr;  // none: it becomes a map
        bool isDynamic = false;
        std::vector<std::string_view> names;  // of a map
        std::vector<const Field*> fields;     // of a record; none where the class lacks one
    };
    struct Seen {  // an object that later ones may refer to, once it is complete
        Value value = {};
        Object* record = nullptr;
        const FieldType* type = nullptr;  // or a field that holds it
        const void* field = nullptr;
    };

    std::uint8_t takeByte();
    std::uint32_t takeCount();
    double takeReal();
    std::int32_t takeInteger();
    std::string_view takeText();
    std::string_view takeBytes(std::size_t count);
    Value takeValue(std::uint8_t marker);
    Value takeObject(std::uint8_t marker);
    Value takeStructure();
    Value takeMap(const Description& description);
    Value takeList(std::uint32_t count);
    Value takeVector(std::uint8_t marker, std::uint32_t count);
    Value takeDictionary(std::uint32_t count);
    Ref<Object> takeRecord(const Description& description);
    void takeField(const FieldType& type, void* field);
    void takeListField(const FieldType& type, void* field);
    void takeRecordField(const FieldType& type, void* field);
    const Description& takeDescription(std::uint32_t head);
    Value seen(std::uint32_t index) const;
    std::size_t reserve();
    Value keep(std::size_t place, Value value);
    void checkItems(std::uint32_t count);

    const std::uint8_t *_at, *_end;
    std::vector<std::string_view> _texts;  // in the bytes
    std::vector<Seen> _seen;
    std::deque<Description> _descriptions;
    std::size_t _items = 0;
    int _depth = 0;
};

}  // namespace rt::amf3
