#include "desktop/SocialStandIn.hpp"

#include "runtime/object/Log.hpp"
#include "runtime/value/Json.hpp"

namespace rt {

namespace {

// The full name of a level or code. They all start alike.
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
    on("permissions.read.request", [this](const Value& arguments) { askFor(arguments[0]); });
    on("permissions.publish.request", [this](const Value& arguments) { askFor(arguments[0]); });
    on("permissions.get", [this](const Value&) { return Value::list({_granted.begin(), _granted.end()}); });
    on("logout", [this](const Value&) {
        _isLoggedIn = false;
        _granted.clear();
        status(word("LEVEL_CLOSED"), word("SESSION_CLOSED"));
    });
    on("dialog.feed", [this](const Value& arguments) {
        // Nothing is posted. Instead the log shows the link of the post; an app that is opened with it gets the gift.
        log(Level::info, "SocialStandIn", "Posted: " + arguments[4].text());
        status(word("LEVEL_DIALOG_FEED_SUCCESS"), "local-post");
    });
    on("dialog.request", [this](const Value& arguments) { sendRequest(arguments); });
}

// Grants permissions. The local server remembers them for the player; the app reads afterwards which ones it has got.
void SocialStandIn::askFor(const Value& permissions) {
    auto request = post("/local/permissions", Value::map({{"permissions", permissions}}));
    request->sigComplete.add(this, [this, permissions] { grant(permissions); });
    request->sigFailed.add(this, [this] { grant(Value::list()); });
}

void SocialStandIn::grant(const Value& permissions) {
    _isLoggedIn = true;
    _granted.insert({"installed", "public_profile"});
    for (const Value& each : permissions.items()) _granted.insert(each.text());
    status(word("LEVEL_KEY_ACCESS_TOKEN"), token());
}

void SocialStandIn::sendRequest(const Value& arguments) {
    auto request = post("/local/app-requests", Value::map({{"to", splitAtCommas(arguments[3].text())},
                                                           {"title", arguments[1]},
                                                           {"message", arguments[2]},
                                                           {"data", arguments[6]}}));
    request->sigComplete.add(this, [this](http::Load& load) {
        status(word("LEVEL_DIALOG_REQUEST_SUCCESS"), std::string(asText(load.body())));
    });
    request->sigFailed.add(this, [this] {
        status(word("LEVEL_DIALOG_REQUEST_ERROR"), word("CODE_DIALOG_FEED_REQUEST_ERROR_GENERIC"));
    });
}

Ref<http::Load> SocialStandIn::post(const std::string& page, Value members) const {
    members.set("access_token", token());
    const std::string body = json::write(members);
    return http::load({.address = _server + page,
                       .method = http::Method::post,
                       .headers = {{"Content-Type", "application/json"}},
                       .body = Bytes(body.begin(), body.end()),
                       .secretBody = true});
}

}  // namespace rt
