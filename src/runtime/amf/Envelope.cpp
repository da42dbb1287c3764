#include "runtime/amf/Envelope.hpp"

#include <bit>

#include "runtime/amf/Amf3.hpp"
#include "runtime/amf/Markers.hpp"

namespace rt::amf {

namespace {

constexpr std::uint16_t VERSION = 3;

enum Amf0 : std::uint8_t {
    REAL = 0x00,
    FLAG = 0x01,
    TEXT = 0x02,
    OBJECT = 0x03,
    NONE = 0x05,
    ABSENT = 0x06,
    REFERENCE = 0x07,
    NAMED_LIST = 0x08,
    OBJECT_END = 0x09,
    LIST = 0x0A,
    DATE = 0x0B,
    LONG_TEXT = 0x0C,
    TYPED_OBJECT = 0x10,
    AMF3 = 0x11,
};

// ---- Writing

template <class T>
void put(Bytes& out, T number) {
    for (int shift = (sizeof(T) - 1) * 8; shift >= 0; shift -= 8)
        out.push_back(std::uint8_t(number >> shift));
}

void putText(Bytes& out, std::string_view text) {
    put(out, std::uint16_t(text.size()));
    out.insert(out.end(), text.begin(), text.end());
}

Bytes envelope(std::string_view target, std::string_view reply, const Bytes& body) {
    Bytes out;
    out.reserve(body.size() + 64);
    put(out, VERSION);
    put(out, std::uint16_t(0));  // number of headers
    put(out, std::uint16_t(1));  // number of messages
    putText(out, target);
    putText(out, reply);
    put(out, std::uint32_t(body.size()));
    out.insert(out.end(), body.begin(), body.end());
    return out;
}

// ---- Reading

class Reader {
public:
    explicit Reader(ByteView bytes) : _rest(bytes) {}

    ByteView take(std::size_t count) {
        if (count > _rest.size()) fail(0, "Damaged message: it ends too early");
        ByteView taken = _rest.first(count);
        _rest = _rest.subspan(count);
        return taken;
    }
    template <class T>
    T number() {
        T result = 0;
        for (std::uint8_t byte : take(sizeof(T))) result = T(result << 8 | byte);
        return result;
    }
    std::string_view text() { return asText(take(number<std::uint16_t>())); }
    Value value();

private:
    struct Seen {  // an object; once it is complete, later data may refer to it
        Value value;
        std::size_t memory;
    };
    double real() { return std::bit_cast<double>(number<std::uint64_t>()); }
    Value text(std::size_t length);
    Value members(std::string_view className = {});
    Value list();
    Value newer();
    std::size_t reserve();
    Value complete(std::size_t place, const Value& value);

    ByteView _rest;
    std::vector<Seen> _seen;
    amf3::Budget _budget;
    int _depth = 0;
};

Value Reader::value() {
    amf3::Deeper deeper(_depth);
    switch (std::uint8_t marker = number<std::uint8_t>()) {
        case REAL: return real();
        case FLAG: return number<std::uint8_t>() != 0;
        case TEXT: return text(number<std::uint16_t>());
        case LONG_TEXT: return text(number<std::uint32_t>());
        case NONE: return nullptr;
        case ABSENT: return {};
        case OBJECT: return members();
        case TYPED_OBJECT: return members(text());
        case NAMED_LIST: number<std::uint32_t>(); return members();
        case LIST: return list();
        case AMF3: return newer();
        case DATE: {
            Date date{real() * 1_ms};
            number<std::uint16_t>();  // a time zone that nobody uses
            return date;
        }
        case REFERENCE: {
            std::size_t index = number<std::uint16_t>();
            if (index >= _seen.size() || _seen[index].value.isAbsent())
                fail(0, "Damaged message: an object that was never there, or within itself");
            _budget.take(_seen[index].memory);
            return _seen[index].value;
        }
        default: fail(0, "Damaged message: unknown marker " + std::to_string(marker));
    }
}

std::size_t Reader::reserve() {
    _seen.push_back({{}, _budget.left()});
    _budget.take(amf3::EACH);
    return _seen.size() - 1;
}

Value Reader::complete(std::size_t place, const Value& value) {
    _seen[place] = {value, _seen[place].memory - _budget.left()};
    return value;
}

Value Reader::text(std::size_t length) {
    _budget.take(amf3::EACH + length);
    return asText(take(length));
}

Value Reader::members(std::string_view className) {
    std::size_t place = reserve();
    Value map = Value::map();
    if (!className.empty()) map.setClassName(std::string(className));
    for (std::string_view name = text();; name = text()) {
        if (name.empty() && !_rest.empty() && _rest.front() == OBJECT_END) break;
        _budget.take(amf3::EACH + name.size());
        map.set(name, value());
    }
    take(1);
    const Type* type = className.empty() ? nullptr : aliases().find(className);
    if (!type || !type->make) return complete(place, map);

    _budget.take(type->size);
    Ref<Object> record = type->make();
    for (const auto& [name, value] : map.members())
        if (const Field* field = type->find(name)) field->type->write(field->in(*record), value);
    return complete(place, record);
}

Value Reader::list() {
    std::size_t place = reserve();
    std::uint32_t count = number<std::uint32_t>();
    if (count > _rest.size()) fail(0, "Damaged message: a list of impossible length");
    _budget.take(count * sizeof(Value));
    std::vector<Value> items(count);
    for (Value& item : items) item = value();
    return complete(place, Value::list(std::move(items)));
}

Value Reader::newer() {
    amf3::Reader reader(_rest, _budget);
    Value value = reader.read();
    take(std::size_t(reader.position() - _rest.data()));
    return value;
}

}  // namespace

Bytes writeCall(std::string_view operation, const Value& argument) {
    Bytes body{LIST, 0, 0, 0, 1, AMF3};
    amf3::Writer(body).write(argument);
    return envelope(operation, REPLY, body);
}

Bytes writeAnswer(std::string_view target, const Value& result) {
    Bytes body{AMF3};
    amf3::Writer(body).write(result);
    return envelope(target, "null", body);
}

Message readMessage(ByteView bytes) {
    Reader reader(bytes);
    reader.number<std::uint16_t>();  // the version, which some servers leave at 0
    for (int headers = reader.number<std::uint16_t>(); headers--;) {  // they are ignored
        reader.text();
        reader.number<std::uint8_t>();
        reader.number<std::uint32_t>();
        reader.value();
    }
    if (reader.number<std::uint16_t>() != 1) fail(0, "Damaged message: not exactly one");
    Message message{std::string(reader.text()), std::string(reader.text()), {}};
    reader.number<std::uint32_t>();
    message.body = reader.value();
    return message;
}

}  // namespace rt::amf
