#pragma once
#include "runtime/value/Value.hpp"

// The messages of remote calls and their answers. The message itself is AMF0, and its body is AMF3.

namespace rt::amf {

struct Message {
    std::string target;  // of a call: the operation; of an answer: RESULT or FAULT
    std::string reply;   // of a call: where to send the answer
    Value body;          // the list of arguments, or the result
};

Bytes writeCall(std::string_view operation, const Value& argument);
Bytes writeAnswer(std::string_view target, const Value& result);
Message readMessage(ByteView envelope);  // a call or an answer; throws when it is damaged

// The `reply` of a call, and the `target` of its answer.
inline constexpr std::string_view REPLY = "/1", RESULT = "/1/onResult", FAULT = "/1/onStatus";

}  // namespace rt::amf
