#pragma once
#include "services/native/NativeExtension.hpp"

namespace kelo {

enum class FacebookSubtype {
    SUBTYPE_SUCCESS,
    SUBTYPE_ERROR,
    SUBTYPE_ERROR_AUTHORIZATION,
    SUBTYPE_ERROR_USER_CANCEL,
    SUBTYPE_PROGRESS,
    SUBTYPE_ACCESS_TOKEN,
    SUBTYPE_CLOSE,
    SUBTYPE_INCOMING_REQUEST_DETAIL,
};

struct NxFacebookEvent : ExtensionEvent<FacebookSubtype> {
    using ExtensionEvent::ExtensionEvent;
    using enum FacebookSubtype;
    static constexpr std::string_view
        // answers logins and requests for permissions
        TYPE_SESSION_LIFECYCLE = "com.hollin.android.ext.fb.TYPE_SESSION_LIFECYCLE",
        TYPE_DIALOG_REQUEST = "com.hollin.android.ext.fb.TYPE_DIALOG_REQUEST",
        TYPE_DIALOG_FEED = "com.hollin.android.ext.fb.TYPE_DIALOG_FEED",
        TYPE_INCOMING_REQUEST = "com.hollin.android.ext.fb.TYPE_INCOMING_REQUEST",
        TYPE_ERROR = "com.hollin.android.ext.fb.TYPE_ERROR";
};

struct AndroidFacebookEvent {
    static constexpr std::string_view CODE_SESSION_CLOSED_LOGIN_FAILED =
        "com.hollin.android.ext.fb.SESSION_CLOSED_LOGIN_FAILED";  // the app shows the player what to do
};

// Facebook's own app on the device. It handles logins and permissions and shows its dialogs above this app.
// All calls of the extension are here, also those that nothing in the app makes yet.
class FacebookInterface final : public NativeExtension {
public:
    using Texts = std::vector<std::string>;

    explicit FacebookInterface(bool verbose) : NativeExtension("com.hollin.android.social.facebook.ext") {
        _isVerbose = verbose;
    }

    using NativeExtension::init;
    bool isSupported() const { return bool(_context); }
    void init(const String& appId, bool debug) { call("init", {appId, debug}); }
    void loginWithFB(const String& appId, const Texts& permissions) {
        call("login", {appId, list(permissions)});
    }
    void requestReadPermissions(const Texts& permissions) {
        call("permissions.read.request", {list(permissions)});
    }
    void requestPublishPermissions(const Texts& permissions) {
        call("permissions.publish.request", {list(permissions)});
    }
    Texts getPermissions() const;  // those granted
    void logoutFromFB() { call("logout"); }
    bool isLoggedWithFB() const { return call("state.isLogged").truthy(); }
    bool isFacebookAppInstalled() const { return isTrue("is.fb.installed"); }

    void feedDialog(const String& appId, const String& name, const String& caption, const String& description,
                    const String& link, const String& picture, const String& source = {}) {
        call("dialog.feed", {appId, name, caption, description, link, picture, source});
    }
    void requestDialog(const String& appId, const String& title, const String& message, const String& too,
                       const String& link = {}, const String& notificationText = {},
                       const String& data = {}) {
        call("dialog.request", {appId, title, message, too, link, notificationText, data});
    }

    static constexpr std::string_view getGraphVersion() { return "v2.4"; }
    static constexpr std::string_view getFacebookSdkVersion() { return "4.5.0"; }

private:
    static Value list(const Texts& texts) { return Value::list({texts.begin(), texts.end()}); }
    Ref<rt::Event> eventOf(const rt::StatusEvent& status) const override;
};

class FacebookExtProxy : public rt::Proxy {
public:
    static constexpr std::string_view NAME = "FacebookExtProxy";
    explicit FacebookExtProxy(bool verbose) : facebookExt(rt::make<FacebookInterface>(verbose)) {}

    const Ref<FacebookInterface> facebookExt;
    bool isLoggedIn() const { return facebookExt->isLoggedWithFB(); }
};

}  // namespace kelo
