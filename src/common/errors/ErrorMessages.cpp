/*
 * Maps an error to the translation key of the text shown to the player. getKeyForError first sorts
 * out a missing error and Graph API errors, which go to keyForGraph, and then decides by code, for
 * service errors also by the error's text. Both functions end in a general key, so an unknown code
 * still gets a message. The keys are string literals, so the returned views stay valid.
 */
#include "common/errors/ErrorMessages.hpp"

#include "common/errors/JollyreelErrors.hpp"
#include "runtime/net/Remoting.hpp"

namespace kelo {

namespace {

constexpr std::string_view CALL_FAILED = rt::Remoting::CALL_FAILED;
constexpr unsigned NOT_IMPLEMENTED = 1, MERGES_USED_UP = 1018;

std::string_view keyForGraph(unsigned code, DeviceOS os) {
    using Error = FacebookGraphError;
    switch (code) {
        case Error::PASSWORD_CHANGED:
            // The device matters for this code alone: iOS gets its own key.
            return os == DeviceOS::IOS ? "_facebookAuthoriseInSettings" : "_facebookErrorPasswordChanged";
        case Error::USER_CHECKPOINTED:
        case Error::UNCONFIRMED_USER: return "_facebookErrorUnconfirmedUser";
        case Error::API_UNKNOWN:
        case Error::API_SERVICE:
        case Error::API_TOO_MANY_CALLS:
        case Error::API_USER_TOO_MANY_CALLS:
        case Error::APPLICATION_LIMIT_REACHED: return "_facebookErrorTemporaryIssue";
        default: return "_facebookErrorGenericIssue";
    }
}

}  // namespace

// A null error is accepted and gets the same key as an unknown code.
std::string_view MobileErrorMessages::getKeyForError(const Q9Error* error, DeviceOS os) {
    if (!error) return "_errorTryAgain";
    // Must come before the switch, because Graph codes have a numbering of their own. Code 1 is
    // API_UNKNOWN there and gives the temporary issue key, while the switch below would take it
    // for NOT_IMPLEMENTED and report a fatal service error.
    if (dynamic_cast<const FacebookGraphError*>(error)) return keyForGraph(error->code(), os);
    switch (error->code()) {
        case Q9Error::GET_SESSION_FAULT:
        case Q9Error::GET_PLAYER_PROFILE_FAULT:
        case Q9Error::AMF_SERVICE_FAULT:
        case Q9Error::AMF_SERVICE_TIMEOUT:
        case Q9Error::LOAD_DISCOVERY_SERVICE_ERROR:
        case Q9Error::LOAD_LOBBY_SERVICE_ERROR:
        case NOT_IMPLEMENTED:
            // These codes alone do not tell a lost connection from a failing service, so the text
            // decides: CALL_FAILED anywhere in it selects the connection message.
            return error->text().find(CALL_FAILED) != std::string::npos ? "_fatalErrorServiceConnection"
                                                                        : "_fatalErrorService";
        case Q9Error::IO_ERROR: return "_fatalErrorServiceConnection";
        case MERGES_USED_UP: return "_errorMaxGuestModeMergesReached";
        default:
            // Compared here and not in a case label, because the code is computed in
            // JollyreelErrors.cpp and is no constant expression in this file. Its value is 12261.
            return error->code() == JollyreelErrors::PROFILE_NOT_UPDATED_AFTER_PURCHASE.code
                       ? "_errorPaymentMessage"
                       : "_errorTryAgain";
    }
}

}  // namespace kelo
