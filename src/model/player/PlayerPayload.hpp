#pragma once
#include "runtime/core/Core.hpp"
#include "runtime/value/Value.hpp"

// What the content services are told of the player, so that they can choose what is meant for her. Holds the
// player's id, which signs a guest in: it belongs in no log.

namespace kelo {

class IPlayerPayload : public rt::Object {
public:
    virtual rt::Value serialiseForRequest() const = 0;
    virtual rt::Value serialiseForMOTDRequest()
        const = 0;  // none where messages are asked for in the same way
};

// As the service wants it that the session uses: the operator's content service, or game control.
rt::Ref<IPlayerPayload> playerPayload(const rt::Core& core);
rt::Ref<IPlayerPayload> quarryPlayerPayload(const rt::Core& core);  // purchases always take this one

}  // namespace kelo
