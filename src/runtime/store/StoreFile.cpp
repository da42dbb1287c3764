#include "runtime/store/StoreFile.hpp"

#include <cerrno>

#include "runtime/amf/Amf3.hpp"
#include "runtime/app/App.hpp"
#include "runtime/object/Log.hpp"

namespace rt::file {

namespace {

constexpr std::string_view MARK = "VALUES01";

Value parsed(ByteView content) {
    if (!asText(content).starts_with(MARK)) fail(0, "not of this kind");
    Value map = amf3::read(content.subspan(MARK.size()));
    if (!map.isMap()) fail(0, "no map");
    return map;
}

}  // namespace

Result<Value> readMap(const Path& file) {
    Result<Bytes> content = read(file);
    if (!content && content.error().id == ENOENT) return Value::map();
    if (!content) return content.error();
    try {
        return parsed(*content);
    } catch (const Error& error) {
        Path aside = file.neighbour(".broken");
        log(Level::warning, "Store", "Starting empty, set aside as " + aside.text() + ": " + error.what());
        if (Failure failure = move(file, aside)) return *failure;
        return Value::map();
    }
}

Failure writeMap(const Path& file, const Value& map) {
    Bytes content(MARK.begin(), MARK.end());
    Bytes values = amf3::write(map);
    content.insert(content.end(), values.begin(), values.end());
    return write(file, content);
}

void giveUp(const Error& error) {
    app().giveUp(std::string("The app can't read what it has stored. ") + error.what());
    throw error;
}

}  // namespace rt::file
