#pragma once
#include <string_view>

#include "common/contracts/Device.hpp"
#include "common/contracts/Q9Error.hpp"

// What a player reads of an error: keys of the translation table, chosen by the error's code.

namespace kelo {

// A failed call of the Graph API, with the code that the platform gave it.
class FacebookGraphError : public Q9Error {
public:
    using Q9Error::Q9Error;
    enum GraphCode : unsigned {
        API_UNKNOWN = 1,
        API_SERVICE = 2,
        API_TOO_MANY_CALLS = 4,
        API_USER_TOO_MANY_CALLS = 17,
        APPLICATION_LIMIT_REACHED = 341,
        USER_CHECKPOINTED = 459,
        PASSWORD_CHANGED = 460,
        UNCONFIRMED_USER = 464,
    };
};

namespace MobileErrorMessages {
std::string_view getKeyForError(const Q9Error* error, DeviceOS os);
}

// An error after which the app goes on, as the overlay shows it. A finished text may stand in place of a key.
struct NonFatalErrorVO : rt::Object {
    explicit NonFatalErrorVO(std::string_view message = {}) {
        if (!message.empty()) messageLocaleKey = message;
    }
    std::string titleLocaleKey = "_ErrorInGameTitle";
    std::string messageLocaleKey = "_errorTryAgain";
    std::string buttonLabelLocaleKey = "_ok";
    std::string_view onCloseNotificationName;  // of a constant; also of the button, unless it has its own
    std::string_view onActionNotificationName;
    int error = 0;  // shown behind the message when it is above 0
};

}  // namespace kelo
