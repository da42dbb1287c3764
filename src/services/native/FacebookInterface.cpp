#include "services/native/FacebookInterface.hpp"

namespace kelo {

namespace {

using Event = NxFacebookEvent;

constexpr std::string_view FAMILY = "com.hollin.android.ext.fb.";

constexpr StatusRow<Event> EVENTS[] = {
    {"LEVEL_OPENED", Event::TYPE_SESSION_LIFECYCLE},
    {"LEVEL_CLOSED", Event::TYPE_SESSION_LIFECYCLE, Event::SUBTYPE_CLOSE},
    {"LEVEL_KEY_ACCESS_TOKEN", Event::TYPE_SESSION_LIFECYCLE, Event::SUBTYPE_ACCESS_TOKEN},
    {"LEVEL_ERROR_AUTHORIZATION", Event::TYPE_ERROR, Event::SUBTYPE_ERROR_AUTHORIZATION},
    {"LEVEL_ERROR", Event::TYPE_ERROR, Event::SUBTYPE_ERROR_USER_CANCEL, "CODE_ERROR_USER_CANCEL"},
    {"LEVEL_ERROR", Event::TYPE_ERROR, Event::SUBTYPE_ERROR},
    {"LEVEL_DIALOG_FEED_ERROR", Event::TYPE_DIALOG_FEED, Event::SUBTYPE_ERROR},
    {"LEVEL_DIALOG_FEED_SUCCESS", Event::TYPE_DIALOG_FEED},
    {"LEVEL_DIALOG_REQUEST_ERROR", Event::TYPE_DIALOG_REQUEST, Event::SUBTYPE_ERROR},
    {"LEVEL_DIALOG_REQUEST_SUCCESS", Event::TYPE_DIALOG_REQUEST},
    {"LEVEL_INCOMING_NOTIFICATION", Event::TYPE_INCOMING_REQUEST},
    {"LEVEL_INCOMING_NOTIFICATION_DETAIL", Event::TYPE_INCOMING_REQUEST,
     Event::SUBTYPE_INCOMING_REQUEST_DETAIL},
};

}  // namespace

Ref<rt::Event> FacebookInterface::eventOf(const rt::StatusEvent& status) const {
    return translated(EVENTS, FAMILY, status);
}

FacebookInterface::Texts FacebookInterface::getPermissions() const {
    Texts granted;
    for (const Value& each : call("permissions.get").items()) granted.push_back(each.text());
    return granted;
}

}  // namespace kelo
