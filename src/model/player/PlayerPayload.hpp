#pragma once
#include "runtime/core/Core.hpp"
#include "runtime/value/Value.hpp"

// What the app tells the content services about the player, so that they can choose the content. It contains the
// player's id, which is all that a guest needs to sign in, so it must never be logged.

namespace kelo {

class IPlayerPayload : public rt::Object {
public:
    virtual rt::Value serialiseForRequest() const = 0;
    // For messages of the day. None: serialiseForRequest() is for them, too.
    virtual rt::Value serialiseForMOTDRequest() const = 0;
};

// In the form of the service that the session uses: the operator's content service (Quarry) or game control.
rt::Ref<IPlayerPayload> playerPayload(const rt::Core& core);
rt::Ref<IPlayerPayload> quarryPlayerPayload(const rt::Core& core);  // purchases always use this form

}  // namespace kelo
