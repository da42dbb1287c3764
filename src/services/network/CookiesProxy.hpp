#pragma once
#include "runtime/core/Core.hpp"
#include "services/console/Connection.hpp"

// Small texts that the servers keep with the player's account, so that all of the player's devices share them. They
// are loaded at each bootstrap. A write takes effect at once; nobody waits until the server has stored it.

namespace kelo {

// Names that this app doesn't read belong to other apps that share the player's account. Don't reuse them.
namespace CookieKeys {
inline constexpr const char *FULLSCREEN_PROMPT = "FULLSCREEN_PROMPT",
                            *FIRST_TIME_LAUNCH_HANDSET_APP = "FIRST_TIME_LAUNCH_HANDSET_APP",
                            *INVITED_USERS = "INVITED_USERS", *BEGGED_FRIENDS = "BEGGED_FRIENDS",
                            *BACKGROUND_ACHIEVEMENTS = "BACKGROUND_ACHIEVEMENTS",
                            *FIRST_TIME_PURCHASE_OFFER = "FIRST_TIME_PURCHASE_OFFER",
                            *PENDING_TOURNAMENT_IDS = "PENDING_TOURNAMENT_IDS",
                            *PENDING_TOURNAMENTS = "PENDING_TOURNAMENTS",
                            *OPEN_GIFT_INCENTIVE_STATES = "OPEN_GIFT_INCENTIVE_STATES",
                            *SHOW_TOURNAMENT_BONUS_INSTRUCTIONS = "SHOW_TOURNAMENT_BONUS_INSTRUCTIONS",
                            *HIDE_TOURNAMENT_LOBBY_INSTRUCTIONS = "HIDE_TOURNAMENT_LOBBY_INSTRUCTIONS",
                            *EMAIL_PERMISSON_POPUP_TIMES = "EMAIL_PERMATION_POPUP_TIMES",
                            *SLOTS_INVITATION_UNLOCK_STATUS = "SLOTS_INVITATION_UNLOCK_STATUS",
                            *SLOT_FAVOURITES = "FAVOURITE_GAMES",
                            *FAVOURITES_TUTORIAL_WEB_PLAYED = "FAVOURITES_TUTORIAL_WEB_PLAYED",
                            *SESSIONS_SINCE_PLUS_MODE_INFO = "SESSIONS_SINCE_PLUS_MODE_INFO",
                            *DAYS_SINCE_LAPSE_PLUS_OVERLAY = "TIMES_SHOWN_LAPSED_BENEFITS_OVERLAY",
                            *RUNNING_OUT_OF_PLUS_MODE_DISPLAYED = "RUNNING_OUT_OF_PLUS_MODE_DISPLAYED",
                            *IS_PLUS_ENABLED = "IS_PLUS_ENABLED",
                            *DATE_OF_LEVEL_UP_SUPRESSION = "DATE_OF_LEVEL_UP_SUPRESSION";
}  // namespace CookieKeys

struct GoFullScreenCookieModel {
    bool showPrompt = true;
    Date lastShownTime{0_ms};
};

struct FirstTimePurchaseOfferCookie {
    std::string offerName;
    Date firstTimeShown;
};

class CookiesProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "CookiesProxy";
    explicit CookiesProxy(Ref<IQ9Connection> connection) : _connection(std::move(connection)) {}

    // A map of texts by their names.
    void setCookies(Value cookies) { _cookies = cookies.isMap() ? std::move(cookies) : Value::map(); }

    bool hasCookie(const char* name) const { return !_cookies[name].isNone(); }
    String readCookie(const char* name) const { return _cookies[name].toText(); }
    void writeCookie(const char* name, const String& value);
    Value readCookieAsJSON(const char* name) const;  // none when it is missing or damaged
    bool writeCookieAsJSON(const char* name, const Value& value);
    Date readDate(const char* name) const;
    void writeDate(const char* name, Date date);

    // The player can switch the pop-ups about new levels off for the rest of a day.
    bool suppressLevelUpOverlays() const;

    // Nothing in the app calls these yet. They keep when the player was last asked to play on the full screen, which
    // friends were asked for coins, and since when a first purchase is offered.
    GoFullScreenCookieModel fetchFullScreenPromptCookieData();
    void updateFullScreenPromptCookie(bool show);
    Value fetchLastAskedForCoinsMap() const;
    FirstTimePurchaseOfferCookie fetchFirstTimePurchaseOfferCookie(const std::string& offerName);

private:
    void write(const GoFullScreenCookieModel& prompt);
    void stored(Q9GameEvent& event);

    Ref<IQ9Connection> _connection;
    Value _cookies = Value::map();
};

}  // namespace kelo
