#pragma once
#include "runtime/value/Value.hpp"

namespace rt::json {

// All numbers become reals. Throws when the text is damaged or nested too deeply.
Value parse(std::string_view text);
Value parseToDamage(std::string_view text);  // returns what stands before the first damage

// Without whitespace. A date is written as its milliseconds, NaN and infinity as null.
std::string write(const Value& value);

}  // namespace rt::json
