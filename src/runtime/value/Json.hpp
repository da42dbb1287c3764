#pragma once
#include "runtime/value/Value.hpp"

namespace rt::json {

Value parse(std::string_view text);  // numbers become reals; throws when it is damaged or nested too deeply
Value parseToDamage(std::string_view text);  // what precedes the first damage, if any
std::string write(
    const Value& value);  // compact; a date is written as its milliseconds, not-a-number as null

}  // namespace rt::json
