#include "contracts/Envelope.hpp"

#include "runtime/record/Describe.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(SessionVO, (), (Bytes))
BOOST_DESCRIBE_STRUCT(KeyValue, (), (Key, Value))
BOOST_DESCRIBE_STRUCT(KeyCount, (), (Key, Count))
BOOST_DESCRIBE_STRUCT(BaseRequest, (), (Session))
BOOST_DESCRIBE_STRUCT(BaseResponse, (), (StatusMessage, Status, ErrorCode))

void describeEnvelopeContracts() {
    rt::types().add<SessionVO>();
    rt::types().add<KeyValue>();
    rt::types().add<KeyCount>();
    rt::types().add<BaseRequest>();
    rt::types().add<BaseResponse>();
}

void registerEnvelopeContracts() {
    rt::aliases().add<SessionVO>("Session");
    rt::aliases().add<KeyValue>();
    rt::aliases().add<KeyCount>();
    rt::aliases().add<BaseRequest>();
    rt::aliases().add<BaseResponse>();
}

}  // namespace kelo
