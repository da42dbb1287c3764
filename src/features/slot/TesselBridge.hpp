#pragma once
#include "services/native/NativeWebView.hpp"

namespace kelo {

// A message between the lobby and a game in a web view: an event and, for some events, its data.
struct TesselMessage {
    std::string event;
    Value payload = {};
};

// From the lobby to the page.
struct TesselSendEvents {
    static constexpr const char *RESET_GAME = "resetGame", *SOUND_ON = "soundOn", *SOUND_OFF = "soundOff",
                                *FOCUS_ON = "focusOn", *FOCUS_OFF = "focusOff",
                                *SOCIAL_SERVER_RESPONSE = "socialServerResponse", *XML_EVENT = "xmlevent";
};

// From the page to the lobby. Pages may send other events too, which are meant for other hosts and ignored.
struct TesselReceiveEvents {
    static constexpr const char *SOCIAL_SERVER_REQUEST = "socialServerRequest",
                                *UPDATE_BALANCE = "updateBalance", *GAME_NOT_BUSY = "gameNotBusy",
                                *DEFAULT_ERROR = "defaultError",
                                *REQUEST_SOUND_PREFERENCE = "requestSoundPreference",
                                *GAME_READY = "gameReady";
};

struct ServerRequestKeys {  // in SOCIAL_SERVER_REQUEST, along with SlotRequestKeys
    static constexpr const char* REQUEST_ID = "requestId";  // sent back to the page with the answer
};

// Sends messages to the page by a script that calls its `messageProxy`. The page sends a message by opening an
// address that contains it.
class MobileTesselBridge final : public rt::Object {
public:
    static constexpr const char* SCHEME = "tessel";  // the scheme of those addresses

    explicit MobileTesselBridge(Ref<NativeWebView> page) : _page(std::move(page)) {}
    void init() override;

    void send(const TesselMessage& message);
    rt::Signal<TesselMessage> sigMessage;

private:
    void hear(NativeWebViewEvent& event);

    const Ref<NativeWebView> _page;
};

std::string encodedUri(std::string_view text);  // the same as a page's encodeURI()

}  // namespace kelo
