#pragma once
#include "runtime/record/Record.hpp"

// What every request and answer shares. Names are the server's own.

namespace kelo {

using rt::Date;
using rt::List;
using rt::Real;
using rt::Ref;
using rt::Secret;
using rt::String;
using rt::Value;

struct SessionVO : rt::Object {
    List<Value> Bytes;
};

struct KeyValue : rt::Object {
    String Key, Value;
};

struct KeyCount : rt::Object {
    String Key;
    unsigned Count = 0;
};

struct BaseRequest : rt::Object {
    Ref<SessionVO> Session;
};

struct BaseResponse : rt::Object {
    String StatusMessage, Status;
    int ErrorCode = 0;
};

void describeEnvelopeContracts();

}  // namespace kelo
