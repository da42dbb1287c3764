#pragma once
#include "runtime/file/File.hpp"
#include "runtime/value/Value.hpp"

namespace rt {

// Values that are kept from one run of the app to the next. They are held in memory and written all together: by
// flush(), and when the app leaves the foreground or exits. A list or map from get() may be changed in place.
class Settings : public Object {
public:
    explicit Settings(Path file);
    void init() override;

    Value get(std::string_view key) const { return _values[key]; }
    void set(std::string_view key, Value value) { _values.set(key, std::move(value)); }
    void erase(std::string_view key) { _values.erase(key); }
    file::Failure flush();  // after a failure the next flush() tries again

private:
    const Path _file;
    Value _values;
};

}  // namespace rt
