#pragma once
#include "runtime/value/Value.hpp"

// The envelope of a remoting call and of its answer, in the older form; what it holds travels in the newer one.

namespace rt::amf {

struct Message {
    std::string target;  // the operation, or for whom an answer is
    std::string reply;   // where the answer goes
    Value body;          // the arguments in a list, or the result
};

Bytes writeCall(std::string_view operation, const Value& argument);
Bytes writeAnswer(std::string_view target, const Value& result);
Message readMessage(ByteView envelope);  // of either kind; throws when it is damaged

// How the answer to a call is addressed.
inline constexpr std::string_view REPLY = "/1", RESULT = "/1/onResult", FAULT = "/1/onStatus";

}  // namespace rt::amf
