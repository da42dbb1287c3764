#include "machine/SocialStandIn.hpp"

#include "runtime/net/Http.hpp"
#include "runtime/value/Json.hpp"

namespace rt {

namespace {

// Levels and codes share their beginning.
std::string word(std::string_view name) {
    return "com.hollin.android.ext.fb." + std::string(name);
}

Value splitAtCommas(const std::string& text) {
    Value parts = Value::list();
    for (std::size_t at = 0; at < text.size();) {
        std::size_t end = std::min(text.find(',', at), text.size());
        parts.add(text.substr(at, end - at));
        at = end + 1;
    }
    return parts;
}

}  // namespace

SocialStandIn::SocialStandIn(std::string server)
    : NativeHalf("com.hollin.android.social.facebook.ext"), _server(std::move(server)) {
    answer("init");
    answer("is.fb.installed", false);
    on("state.isLogged", [this](const Value&) { return _isLoggedIn; });
    on("login", [this](const Value& arguments) { grant(arguments[1]); });
    on("permissions.read.request", [this](const Value& arguments) { grant(arguments[0]); });
    on("permissions.publish.request", [this](const Value& arguments) { grant(arguments[0]); });
    on("permissions.get", [this](const Value&) { return Value::list({_granted.begin(), _granted.end()}); });
    on("logout", [this](const Value&) {
        _isLoggedIn = false;
        _granted.clear();
        status(word("LEVEL_CLOSED"), word("SESSION_CLOSED"));
    });
    answer("dialog.feed", {}, {{word("LEVEL_DIALOG_FEED_SUCCESS"), "local-post"}});
    on("dialog.request", [this](const Value& arguments) { sendRequest(arguments); });
}

void SocialStandIn::grant(const Value& permissions) {
    _isLoggedIn = true;
    _granted.insert({"installed", "public_profile"});
    for (const Value& each : permissions.items()) _granted.insert(each.text());
    status(word("LEVEL_KEY_ACCESS_TOKEN"), token());
}

void SocialStandIn::sendRequest(const Value& arguments) {
    std::string body = json::write(Value::map({{"access_token", token()},
                                               {"to", splitAtCommas(arguments[3].text())},
                                               {"title", arguments[1]},
                                               {"message", arguments[2]},
                                               {"data", arguments[6]}}));
    auto request = http::load({.address = _server + "/local/app-requests",
                               .method = http::Method::post,
                               .headers = {{"Content-Type", "application/json"}},
                               .body = Bytes(body.begin(), body.end()),
                               .secretBody = true});
    request->sigComplete.add(this, [this](http::Load& load) {
        status(word("LEVEL_DIALOG_REQUEST_SUCCESS"), std::string(asText(load.body())));
    });
    request->sigFailed.add(this, [this] {
        status(word("LEVEL_DIALOG_REQUEST_ERROR"), word("CODE_DIALOG_FEED_REQUEST_ERROR_GENERIC"));
    });
}

}  // namespace rt
