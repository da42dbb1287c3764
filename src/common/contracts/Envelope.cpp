/*
 * Describes the session, the key records and the bases that other contracts derive from, which is
 * why describeContracts calls it first.
 */
#include "common/contracts/Envelope.hpp"

#include "common/contracts/Describe.hpp"

namespace kelo {

BOOST_DESCRIBE_STRUCT(SessionVO, (), (Bytes))
BOOST_DESCRIBE_STRUCT(KeyValue, (), (Key, Value))
BOOST_DESCRIBE_STRUCT(KeyCount, (), (Key, Count))
BOOST_DESCRIBE_STRUCT(BaseRequest, (), (Session))
BOOST_DESCRIBE_STRUCT(BaseResponse, (), (StatusMessage, Status, ErrorCode))

void describeEnvelopeContracts() {
    rt::types().add<SessionVO>();
    // Sent as Session, not under the class name.
    rt::aliases().add<SessionVO>("Session");
    describeNamed<KeyValue, KeyCount, BaseRequest, BaseResponse>();
}

}  // namespace kelo
