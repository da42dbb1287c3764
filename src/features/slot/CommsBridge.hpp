#pragma once
#include "runtime/display/Assets.hpp"
#include "runtime/display/Node.hpp"
#include "runtime/module/Module.hpp"
#include "runtime/value/Xml.hpp"

// This header is all that the lobby and a slot know of each other. A slot is a class that extends ISlotGame and is
// named in SLOT_MODULE(...). The lobby calls it in this order:
//
//   createSlotView   returns the game's view, which stays hidden behind the loading screen
//   getDetails       returns the game's versions and abilities
//   setCommsBridge   the game listens to `responder` and `resetGame`, and sends a handshake when it is ready to play
//   destroy          the player has left: the bridge is closed, and everything that the game has created ends after
//                    this call
//
// The game is shown after the first answer to a handshake. From then on a spin goes like this:
//
//   sender           the game requests a spin; the lobby checks that the player can afford it
//   responder        the game gets the server's answer, unchanged
//   updateBalance    the reels turn: the lobby takes the wager off the displayed balance
//   countUpWinnings  only after a win: the lobby shows the new coins, experience and level
//   spinComplete     the reels have stopped, and the next spin may follow
//
// A game with long win animations calls holdNews() when the spin button is pressed and keeps the result until the
// animations end. Only then does the lobby show pop-ups, such as that of a new level.
//
// If a spin gets no answer, the lobby sends `resetGame` or takes the player back to its own screen.
//
// slots/classic is a short example. SlotRequestService (slots/engine) implements this protocol for a game, and
// KeloSlotGame adds reels, wins and buttons.

namespace kelo {

struct SlotEventTypes {
    static constexpr const char *HANDSHAKE = "Handshake", *SPIN = "Spin", *GET_STATUSES = "GetStatusesEvent";
};

struct SlotRequestKeys {
    static constexpr const char* EVENT = "event";
    static constexpr const char* GAME_SKIN = "gameSkin";         // the slot's id
    static constexpr const char* WAGER_LINE = "numberOfCoins";   // see WagerLineHelper
    static constexpr const char* COIN_SIZE = "coinSize";         // in hundredths of a coin
    static constexpr const char* SPIN_FORCER_RESULT = "result";  // the result that a tester wants
    static constexpr const char* PARTNER_ID = "partnerId";
    static constexpr const char* PLAY_MODE = "playMode";
    static constexpr const char* IGNORE_METADATA = "ignoreMetadata";  // for the lobby; not sent to the server
};

struct SocialRequestKeys {
    static constexpr const char* TYPE = "type";
};

// Requests are maps with the keys above. Answers are the server's XML documents. The lobby adds documents of its own:
// <Events> with one of ApplicationActivated, ApplicationDeactivated, Pause, Unpause and UpdateCoinSizes.
class ICommsBridge : public rt::Object {
public:
    // From the game to the lobby.
    rt::Signal<rt::Value> sender;
    rt::Signal<> updateBalance, countUpWinnings, spinComplete;
    rt::Signal<rt::Value> socialSender;

    // From the lobby to the game.
    rt::Signal<rt::Ref<rt::Xml>> responder;
    // Open requests will get no answer: the game must begin again with a handshake.
    rt::Signal<> resetGame;
    rt::Signal<rt::Value> socialResponder;  // not used yet; meant for a chat within a game

    // As long as the game keeps the returned object, the lobby waits to show what a spin has brought besides coins.
    virtual rt::Ref<rt::Object> holdNews() { return {}; }
};

// What a game has to know before it can build its view.
class SlotLaunch : public rt::Object {
public:
    bool isGpu = true, debug = false, applicationActive = true;
    double scaleFactor = 1;     // of the textures
    std::string layout;         // "phone" or "tablet"
    std::string vendor;         // the brand
    rt::Rect viewBounds;        // below the lobby's bar
    rt::Rect scaledViewBounds;  // the whole stage, in coordinates of the view's parent
};

struct SlotDetailKeys {
    static constexpr const char *SLOT_VERSION = "slot_version", *ASSET_VERSION = "asset_version";
    // The engine's versions. They tell the lobby whether the slot can take new coin sizes, pause or close its paytable.
    static constexpr const char *CORE_VERSION = "core_version", *COMPONENTS_VERSION = "components_version";
};

struct ClientSpecificationKeys {  // further details, both booleans
    static constexpr const char* IS_PENCE_BASED = "ClientSpecificationKeys::IS_PENCE_BASED";
    // If true, the lobby adds the player's coins to each document for the game, as the element ClientPlayerBalance.
    static constexpr const char* REQUIRES_PLAYER_BALANCE = "ClientSpecificationKeys::REQUIRES_PLAYER_BALANCE";
};

class ISlotGame : public rt::Object, public rt::ModuleRoot {
public:
    virtual rt::Ref<rt::Node> createSlotView(const rt::Ref<SlotLaunch>& launch,
                                             const rt::Ref<rt::Assets>& assets) = 0;
    virtual rt::Value getDetails() {  // a map with SlotDetailKeys and ClientSpecificationKeys
        constexpr const char* NONE = "Not Implemented";
        return rt::Value::map({{SlotDetailKeys::SLOT_VERSION, NONE},
                               {SlotDetailKeys::ASSET_VERSION, NONE},
                               {SlotDetailKeys::COMPONENTS_VERSION, NONE},
                               {SlotDetailKeys::CORE_VERSION, "1.3.4"}});
    }
    virtual void setCommsBridge(const rt::Ref<ICommsBridge>& bridge) = 0;
    virtual void destroy() {}

    // Called when the player presses the back button. Returns false if no paytable was open; the player then leaves
    // the slot.
    virtual bool closePaytable() { return false; }

    rt::Value call(std::string_view operation, const std::vector<rt::Value>& arguments) override {
        if (operation == "createSlotView")
            return createSlotView(arguments.at(0).as<SlotLaunch>(), arguments.at(1).as<rt::Assets>());
        if (operation == "getDetails") return getDetails();
        if (operation == "closePaytable") return closePaytable();
        if (operation == "setCommsBridge")
            setCommsBridge(arguments.at(0).as<ICommsBridge>());
        else if (operation == "destroy")
            destroy();
        else
            rt::fail(0, "A slot has no operation " + std::string(operation));
        return {};
    }
};

}  // namespace kelo
