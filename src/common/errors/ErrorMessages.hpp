#pragma once
#include <string_view>

#include "common/contracts/Device.hpp"
#include "common/contracts/Q9Error.hpp"

// Which text the player reads when an error occurs, as a key of the translation table.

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

// What the pop-up says about an error after which the app goes on. A key may also be the text itself.
struct NonFatalErrorVO : rt::Object {
    explicit NonFatalErrorVO(std::string_view message = {}) {
        if (!message.empty()) messageLocaleKey = message;
    }
    std::string titleLocaleKey = "_ErrorInGameTitle";
    std::string messageLocaleKey = "_errorTryAgain";
    std::string buttonLabelLocaleKey = "_ok";
    // Sent when the player closes the pop-up or taps its button. Without a name of its own the button sends
    // the first. The names must be those of constants, since only a view of them is kept.
    std::string_view onCloseNotificationName;
    std::string_view onActionNotificationName;
    int error = 0;  // an error number, shown after the message when it is above 0
};

}  // namespace kelo
