#pragma once
#include <optional>

#include "runtime/core/Notification.hpp"
#include "runtime/object/Object.hpp"
#include "runtime/value/String.hpp"

// Notifications about logging in and out: with Facebook, with an account of the operator (Hollin) and as a guest.
//
// A notification is matched by its text. Some texts differ from their constant's name; leave them as they are.

namespace kelo {

using rt::Note;
using rt::Ref;

class HlnState;
class HollinLoginCredentials;
class HollinLoginOutcome;

struct NotesFacebook {
    static constexpr Note<std::any> REFRESH_AFTER_ENABLING_USER_FRIENDS{
        "NotesPermissions::RefreshAfterEnablingUserFriendsCommand"};
    static constexpr Note<> REFRESH_FRIENDS_LISTS{"NotesFacebook::REFRESH_FRIENDS_LISTS"};
    static constexpr Note<> SUPPRESS_PUBLISH_REQUEST_PROMPTS{
        "NotesPermissions::SUPPRESS_PUBLISH_REQUEST_PROMPTS"};
    static constexpr Note<> CHECK_FOR_EMAIL_BIRTHDAY_PERMISSIONS_PROMPT{
        "NotesPermissions::CHECK_FOR_EMAIL_BIRTHDAY_PERMISSIONS_PROMPT"};
    static constexpr Note<> FACEBOOK_LOGIN{"NotesFacebook::FACEBOOK_LOGIN"};
    static constexpr Note<> FACEBOOK_CONNECT_FROM_GUEST{"NotesFacebook::FACEBOOK_CONNECT_FROM_GUEST"};
    static constexpr Note<> FACEBOOK_RESTART{"NotesFacebook::FACEBOOK_RESTART"};
    static constexpr Note<> FACEBOOK_RETRY_LOGIN{"NotesFacebook::FACEBOOK_RETRY_LOGIN"};
    // With true the app also forgets how the player logged in, and the next start doesn't log in by itself.
    static constexpr Note<std::optional<bool>> FACEBOOK_LOGOUT{"NotesFacebook::FACEBOOK_LOGOUT"};
    static constexpr Note<> FACEBOOK_LOGIN_COMPLETE{"NotesFacebook::FACEBOOK_LOGIN_COMPLETE"};
    static constexpr Note<> ACTIVATE_WITH_FACEBOOK_SESSION{"NotesFacebook::ACTIVATE_WITH_FACEBOOK_SESSION"};
};

struct NotesHollin {
    static constexpr Note<Ref<HollinLoginOutcome>> LOGIN_RESPONSE_WRONG_EMAIL{
        "HollinLoginRequestConsts::LOGIN_RESPONSE_WRONG_EMAIL"};
    static constexpr Note<Ref<HollinLoginOutcome>> LOGIN_RESPONSE_WRONG_EMAIL_INVALID_MAIL{
        "HollinLoginRequestConsts::LOGIN_RESPONSE_WRONG_EMAIL_INVALID_MAIL"};
    static constexpr Note<Ref<HollinLoginOutcome>> LOGIN_RESPONSE_WRONG_EMAIL_USER_NOT_FOUND{
        "HollinLoginRequestConsts::LOGIN_RESPONSE_WRONG_EMAIL_USER_NOT_FOUND"};
    static constexpr Note<Ref<HollinLoginOutcome>> LOGIN_RESPONSE_WRONG_PASS{
        "HollinLoginRequestConsts::LOGIN_RESPONSE_WRONG_PASS"};
    static constexpr Note<std::any> REGISTER_REQUEST{"HollinLoginRequestConsts::REGISTER_REQUEST"};
    static constexpr Note<> RESEND_REGISTRATION_EMAIL{"HollinLoginRequestConsts::RESEND_REGISTRATION_EMAIL"};
    static constexpr Note<Ref<HollinLoginOutcome>> REGISTER_RESPONSE_SUCCESS{
        "HollinLoginRequestConsts::REGISTER_RESPONSE_SUCCESS"};
    static constexpr Note<Ref<HollinLoginOutcome>> REGISTER_RESPONSE_WRONG_EMAIL_USER_EXIST{
        "HollinLoginRequestConsts::REGISTER_RESPONSE_WRONG_EMAIL_USER_EXIST"};
    static constexpr Note<Ref<HollinLoginOutcome>> REGISTER_RESPONSE_WRONG_EMAIL_INVALID_MAIL{
        "HollinLoginRequestConsts::REGISTER_RESPONSE_WRONG_EMAIL_INVALID_MAIL"};
    static constexpr Note<Ref<HollinLoginOutcome>> REGISTER_RESPONSE_UNEXPECTED{
        "HollinLoginRequestConsts::REGISTER_RESPONSE_UNEXPECTED"};
    static constexpr Note<std::any> RESET_REQUEST{"HollinLoginRequestConsts::SIGN_UP_REQUEST"};
    static constexpr Note<Ref<HollinLoginOutcome>> RESET_RESPONSE_SUCCESS{
        "HollinLoginRequestConsts::RESET_RESPONSE_SUCCESS"};
    static constexpr Note<Ref<HollinLoginOutcome>> RESET_RESPONSE_WRONG_EMAIL_USER_NOT_FOUND{
        "HollinLoginRequestConsts::RESET_RESPONSE_WRONG_EMAIL_USER_NOT_FOUND"};
    static constexpr Note<Ref<HollinLoginOutcome>> RESET_RESPONSE_WRONG_EMAIL_INVALID_MAIL{
        "HollinLoginRequestConsts::RESET_RESPONSE_WRONG_EMAIL_INVALID_MAIL"};
    static constexpr Note<Ref<HollinLoginOutcome>> RESET_RESPONSE_UNEXPECTED{
        "HollinLoginRequestConsts::RESET_RESPONSE_UNEXPECTED"};
    static constexpr Note<Ref<HollinLoginOutcome>> CONNECTION_FAILURE{"HollinLoginRequestConsts::IO_ERROR"};
    static constexpr Note<Ref<HollinLoginCredentials>> ACTIVATE_WITH_HOLLIN_SESSION{
        "NotesFacebook::ACTIVATE_WITH_HOLLIN_SESSION"};
    static constexpr Note<> CLOSE_HOLLIN_LOGIN_VIEW{"NotesHollin::CLOSE_HOLLIN_LOGIN_VIEW"};
    static constexpr Note<> ANDROID_BACK_BUTTON{"NotesHollin::ANDROID_BACK_BUTTON"};
    static constexpr Note<Ref<HlnState>> SHOW_SCREEN{"NotesHollin::SHOW_SCREEN"};
    static constexpr Note<std::optional<Ref<HollinLoginCredentials>>> HOLLIN_AUTHENTICATE{
        "NotesHollin::HOLLIN_AUTHENTICATE"};
    static constexpr Note<Ref<HollinLoginCredentials>> HOLLIN_PLATFORM_LOGIN{
        "NotesHollin::HOLLIN_PLATFORM_LOGIN"};
    static constexpr Note<> HOLLIN_CONNECT_FROM_GUEST{"NotesHollin::HOLLIN_CONNECT_FROM_GUEST"};
    static constexpr Note<> HOLLIN_RESTART{"NotesHollin::HOLLIN_RESTART"};
    // The body means the same as that of FACEBOOK_LOGOUT.
    static constexpr Note<std::optional<bool>> HOLLIN_LOGOUT{"NotesHollin::HOLLIN_LOGOUT"};
    static constexpr Note<rt::String> HOLLIN_LOGIN_COMPLETE{
        "NotesHollin::HOLLIN_LOGIN_COMPLETE"};  // with the player's e-mail address
};

struct NotesGuest {
    static constexpr Note<> ACTIVATE_WITH_GUEST_SESSION{"NotesFacebook::ACTIVATE_WITH_GUEST_SESSION"};
    static constexpr Note<> GUEST_LOGIN{"NotesGuest::GUEST_LOGIN"};
    static constexpr Note<> GUEST_RESTART{"NotesGuest::GUEST_RESTART"};
    static constexpr Note<> GUEST_LOGOUT{"NotesGuest::GUEST_LOGOUT"};
    static constexpr Note<> GUEST_LOGIN_COMPLETE{"NotesGuest::GUEST_LOGIN_COMPLETE"};
};

}  // namespace kelo
