#include "runtime/value/Json.hpp"

#include <nlohmann/json.hpp>

#include "runtime/value/Number.hpp"
#include "runtime/value/Utf8.hpp"

namespace rt::json {

namespace {

constexpr std::size_t DEEPEST = 200;
constexpr std::size_t MOST_VALUES = 1 << 22;  // limits the memory: two characters can become a hundred bytes

// Builds the value from the parser's events.
class Builder final : public nlohmann::json_sax<nlohmann::json> {
public:
    bool null() override { return put(nullptr); }
    bool boolean(bool flag) override { return put(flag); }
    bool number_integer(number_integer_t number) override { return put(double(number)); }
    bool number_unsigned(number_unsigned_t number) override { return put(double(number)); }
    bool number_float(number_float_t number, const string_t&) override { return put(number); }
    bool string(string_t& text) override { return put(std::move(text)); }
    bool binary(binary_t&) override { return false; }
    bool key(string_t& key) override {
        _key = std::move(key);
        return true;
    }
    bool start_object(std::size_t) override { return open(Value::map()); }
    bool start_array(std::size_t) override { return open(Value::list()); }
    bool end_object() override { return close(); }
    bool end_array() override { return close(); }
    bool parse_error(std::size_t position, const std::string&, const nlohmann::json::exception&) override {
        fail(0, "Damaged JSON at character " + std::to_string(position));
    }

    Value root;

private:
    bool put(Value value) {
        if (++_count > MOST_VALUES) fail(0, "JSON with too many values");
        if (_open.empty())
            root = std::move(value);
        else if (_open.back().isList())
            _open.back().add(std::move(value));
        else
            _open.back().set(_key, std::move(value));
        return true;
    }
    bool open(const Value& container) {
        if (_open.size() == DEEPEST) fail(0, "JSON nested too deeply");
        put(container);
        _open.push_back(container);
        return true;
    }
    bool close() {
        _open.pop_back();
        return true;
    }

    std::vector<Value> _open;
    std::string _key;
    std::size_t _count = 0;
};

class Writer {
public:
    std::string text;

    void write(const Value& value) {
        switch (value.kind()) {
            case Value::Kind::absent:
            case Value::Kind::null: text += "null"; break;
            case Value::Kind::flag: text += value.truthy() ? "true" : "false"; break;
            case Value::Kind::integer:
            case Value::Kind::real:
            case Value::Kind::date:
                text += std::isfinite(value.toReal()) ? numberText(value.toReal()) : "null";
                break;
            case Value::Kind::text: quote(value.text()); break;
            case Value::Kind::list: writeAll('[', value.items(), ']'); break;
            case Value::Kind::map: writeAll('{', value.members(), '}'); break;
            case Value::Kind::bytes:
            case Value::Kind::object: fail(0, "Bytes and records cannot be written as JSON");
        }
    }

private:
    void write(const Value::Member& member) {
        quote(member.key);
        text += ':';
        write(member.value);
    }

    template <class T>
    void writeAll(char begin, const Value::Range<T>& items, char end) {
        if (++_depth > DEEPEST) fail(0, "A value nested too deeply for JSON");
        text += begin;
        for (const T& item : items) {
            if (&item != items.begin()) text += ',';
            write(item);
        }
        text += end;
        --_depth;
    }

    void quote(std::string_view raw) {  // invalid UTF-8 would make the whole document unreadable
        text += nlohmann::json(raw).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
    }

    std::size_t _depth = 0;
};

}  // namespace

Value parse(std::string_view text) {
    Builder builder;
    nlohmann::json::sax_parse(text, &builder);
    return builder.root;
}

Value parseToDamage(std::string_view text) {
    Builder builder;
    try {
        nlohmann::json::sax_parse(text, &builder);
    } catch (const Error&) {}
    return builder.root;
}

std::string write(const Value& value) {
    Writer writer;
    writer.write(value);
    return std::move(writer.text);
}

}  // namespace rt::json
