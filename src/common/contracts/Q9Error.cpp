/*
 * Builds errors, either directly or from a service response, and turns them into one line of text
 * that follows the chain of causes.
 */
#include "common/contracts/Q9Error.hpp"

#include "runtime/loop/Loop.hpp"

namespace kelo {

// The date is the moment of construction by the wall clock, so an error made from a response
// records when it was converted.
Q9Error::Q9Error(unsigned code, std::string text, rt::Value rawInfomation)
    : _code(code), _text(std::move(text)), _rawInfomation(std::move(rawInfomation)), _date{rt::wallMs()} {}

// Does not check whether the response reports a failure, so callers decide that first. A null
// response becomes code 0 with a fixed text.
rt::Ref<Q9Error> Q9Error::fromResponse(const BaseResponse* response) {
    if (!response) return rt::make<Q9Error>(0u, "Null Response");
    return rt::make<Q9Error>(unsigned(response->ErrorCode), response->StatusMessage);
}

// An error kept as the raw information is printed by the same method, so causes line up from the
// outermost inwards: code 9102 with text "a" around code 2032 with text "b" gives "[#9102]: a ||
// [#2032]: b". Raw information that is not truthy adds nothing, not even the separator.
std::string Q9Error::toString() const {
    std::string text = "[#" + std::to_string(_code) + "]: " + _text;
    if (!_rawInfomation.truthy()) return text;
    if (auto inner = _rawInfomation.as<Q9Error>()) return text + " || " + inner->toString();
    return text + " || " + _rawInfomation.printed();
}

}  // namespace kelo
