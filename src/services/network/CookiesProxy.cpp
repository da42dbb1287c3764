#include "services/network/CookiesProxy.hpp"

#include "common/contracts/Lobby.hpp"
#include "common/errors/JollyreelErrors.hpp"
#include "common/logger/Log.hpp"
#include "common/utils/Dates.hpp"
#include "runtime/object/Log.hpp"
#include "runtime/value/Json.hpp"
#include "runtime/value/Number.hpp"
#include "services/console/LobbyRequests.hpp"

namespace kelo {

namespace {

const Logger& log() {
    return logger<CookiesProxy>();
}

}  // namespace

void CookiesProxy::writeCookie(const char* name, const String& value) {
    _cookies.set(name, value);
    auto request = rt::make<SetCookie>(name, value);
    request->events.add(Q9GameEvent::COMPLETE, this, &CookiesProxy::stored);
    _connection->invokeRequest(request);
}

void CookiesProxy::stored(Q9GameEvent& event) {
    if (event.success) return;
    const auto& request = dynamic_cast<SetCookie&>(*event.target);
    log().warning("The server has not stored the cookie " + request.request.as<SetCookieRequest>()->Key +
                  ": " + request.error()->toString());
}

// ---- Forms of the texts

Value CookiesProxy::readCookieAsJSON(const char* name) const {
    String text = readCookie(name);
    if (text.empty()) return {};
    try {
        return rt::json::parse(text);
    } catch (const rt::Error& error) {
        std::string details = "key:" + std::string(name) + ", raw cookie data: " + rt::quoted(text) +
                              ", error: " + error.what();
        log().error(JollyreelErrors::FAIL_READ_JSON_COKKIE.raise(details)->toString());
        return {};
    }
}

bool CookiesProxy::writeCookieAsJSON(const char* name, const Value& value) {
    String text;
    try {
        if (!value.isNone()) text = rt::json::write(value);
    } catch (const rt::Error& error) {
        std::string details = "key:" + std::string(name) + ", error: " + error.what();
        log().error(JollyreelErrors::FAIL_WRITE_JSON_COKKIE.raise(details)->toString());
        return false;
    }
    writeCookie(name, text);
    return true;
}

Date CookiesProxy::readDate(const char* name) const {
    String text = readCookie(name);
    return text.empty() ? Date() : Date{rt::toNumber(text) * 1_ms};
}

void CookiesProxy::writeDate(const char* name, Date date) {
    writeCookie(name, rt::numberText(date.ms / 1_ms));
}

bool CookiesProxy::suppressLevelUpOverlays() const {
    return readCookieAsJSON(CookieKeys::DATE_OF_LEVEL_UP_SUPRESSION).toText() == DateUtils::format("j");
}

// ---- Records

GoFullScreenCookieModel CookiesProxy::fetchFullScreenPromptCookieData() {
    Value stored = readCookieAsJSON(CookieKeys::FULLSCREEN_PROMPT);
    if (stored.isMap()) return {stored["showPrompt"].truthy(), stored["lastShownTime"].toDate()};
    write(GoFullScreenCookieModel());
    return {};
}

void CookiesProxy::updateFullScreenPromptCookie(bool show) {
    write({show, DateUtils::now()});
}

void CookiesProxy::write(const GoFullScreenCookieModel& prompt) {
    writeCookieAsJSON(CookieKeys::FULLSCREEN_PROMPT, Value::map({{"showPrompt", prompt.showPrompt},
                                                                 {"lastShownTime", prompt.lastShownTime}}));
}

Value CookiesProxy::fetchLastAskedForCoinsMap() const {
    Value stored = readCookieAsJSON(CookieKeys::BEGGED_FRIENDS);
    return stored.isMap() ? stored : Value::map();
}

FirstTimePurchaseOfferCookie CookiesProxy::fetchFirstTimePurchaseOfferCookie(const std::string& offerName) {
    Value stored = readCookieAsJSON(CookieKeys::FIRST_TIME_PURCHASE_OFFER);
    if (stored["offerName"].isText() && stored["offerName"].text() == offerName)
        return {offerName, stored["firstTimeShown"].toDate()};
    log().info("Writing new FirstTimePurchaseOffer Cookie for FirstPurchase Offer: " + offerName);
    FirstTimePurchaseOfferCookie cookie{offerName, DateUtils::now()};
    writeCookieAsJSON(
        CookieKeys::FIRST_TIME_PURCHASE_OFFER,
        Value::map({{"offerName", cookie.offerName}, {"firstTimeShown", cookie.firstTimeShown}}));
    return cookie;
}

}  // namespace kelo
