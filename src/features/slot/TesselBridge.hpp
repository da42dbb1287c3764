#pragma once
#include "services/native/NativeWebView.hpp"

namespace kelo {

// What the lobby and a game in a web view tell each other: an event and, with some, its data.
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

// From the page to the lobby. It may say more than that, which is for other hosts.
struct TesselReceiveEvents {
    static constexpr const char *SOCIAL_SERVER_REQUEST = "socialServerRequest",
                                *UPDATE_BALANCE = "updateBalance", *GAME_NOT_BUSY = "gameNotBusy",
                                *DEFAULT_ERROR = "defaultError",
                                *REQUEST_SOUND_PREFERENCE = "requestSoundPreference",
                                *GAME_READY = "gameReady";
};

struct ServerRequestKeys {  // of SOCIAL_SERVER_REQUEST, besides those of SlotRequestKeys
    static constexpr const char* REQUEST_ID = "requestId";  // the page gets it back with the answer
};

// Carries the messages: to the page as a script that calls its `messageProxy`, from it as an address that it goes to.
class MobileTesselBridge final : public rt::Object {
public:
    static constexpr const char* SCHEME = "tessel";  // of such addresses

    explicit MobileTesselBridge(Ref<NativeWebView> page) : _page(std::move(page)) {}
    void init() override;

    void send(const TesselMessage& message);
    rt::Signal<TesselMessage> sigMessage;

private:
    void hear(NativeWebViewEvent& event);

    const Ref<NativeWebView> _page;
};

std::string encodedUri(std::string_view text);  // as a page's encodeURI() does it

}  // namespace kelo
