#pragma once
#include "runtime/display/Assets.hpp"
#include "runtime/display/Node.hpp"
#include "runtime/module/Module.hpp"
#include "runtime/value/Xml.hpp"

// All that the lobby and a slot know of each other. A slot is a class that extends ISlotGame and is named in
// SLOT_MODULE(...). The lobby calls it in this order:
//
//   createSlotView   gives the game's view, which stays hidden behind the loading screen
//   getDetails       says what the game can do
//   setCommsBridge   the game listens to `responder` and `resetGame`; as soon as it could play, it sends a handshake
//   destroy          the player has left: the bridge is silent, and all that the game has made ends after this call
//
// The first answer to a handshake shows the game. From then on a spin goes like this:
//
//   sender           the game asks for a spin; the lobby looks whether the player can afford it
//   responder        the server's answer, as it stands
//   updateBalance    the reels turn: the lobby takes the wager off the coins that it shows
//   countUpWinnings  only after a win: the lobby shows the new coins, experience and level
//   spinComplete     the reels rest, and the next spin may follow
//
// A game that shows at length what it has won holds the news from the press to the end of its show: only then the lobby
// tells of a new level, say.
//
// A spin that is not answered is followed by `resetGame`, or the player is led to the lobby.
//
// slots/classic is a short one. SlotRequestService (slots/engine) speaks all this for a game, and KeloSlotGame
// brings reels, wins and buttons as well.

namespace kelo {

struct SlotEventTypes {
    static constexpr const char *HANDSHAKE = "Handshake", *SPIN = "Spin", *GET_STATUSES = "GetStatusesEvent";
};

struct SlotRequestKeys {
    static constexpr const char* EVENT = "event";
    static constexpr const char* GAME_SKIN = "gameSkin";         // the slot's id
    static constexpr const char* WAGER_LINE = "numberOfCoins";   // see WagerLineHelper
    static constexpr const char* COIN_SIZE = "coinSize";         // in hundredths of a coin
    static constexpr const char* SPIN_FORCER_RESULT = "result";  // which a tester wants
    static constexpr const char* PARTNER_ID = "partnerId";
    static constexpr const char* PLAY_MODE = "playMode";
    static constexpr const char* IGNORE_METADATA = "ignoreMetadata";  // for the lobby, not sent on
};

struct SocialRequestKeys {
    static constexpr const char* TYPE = "type";
};

// Requests are maps by the keys above; answers are the server's documents, besides which the lobby sends these:
// <Events> with one of ApplicationActivated, ApplicationDeactivated, Pause, Unpause and UpdateCoinSizes.
class ICommsBridge : public rt::Object {
public:
    // From the game to the lobby.
    rt::Signal<rt::Value> sender;
    rt::Signal<> updateBalance, countUpWinnings, spinComplete;
    rt::Signal<rt::Value> socialSender;

    // From the lobby to the game.
    rt::Signal<rt::Ref<rt::Xml>> responder;
    rt::Signal<> resetGame;  // what has not been answered never will be: begin again with a handshake
    rt::Signal<rt::Value> socialResponder;  // silent as yet; a chat within a game would need it

    // What a spin has brought besides coins waits for as long as the game keeps one of these.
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
    rt::Rect scaledViewBounds;  // the whole stage, in the space in which the view stands
};

struct SlotDetailKeys {
    static constexpr const char *SLOT_VERSION = "slot_version", *ASSET_VERSION = "asset_version";
    // Of the engine. The lobby goes by them when it asks for new coin sizes, a pause or the end of the paytable.
    static constexpr const char *CORE_VERSION = "core_version", *COMPONENTS_VERSION = "components_version";
};

struct ClientSpecificationKeys {  // details too, both flags
    static constexpr const char* IS_PENCE_BASED = "ClientSpecificationKeys::IS_PENCE_BASED";
    // Then each document for the game has the player's coins, as ClientPlayerBalance.
    static constexpr const char* REQUIRES_PLAYER_BALANCE = "ClientSpecificationKeys::REQUIRES_PLAYER_BALANCE";
};

class ISlotGame : public rt::Object, public rt::ModuleRoot {
public:
    virtual rt::Ref<rt::Node> createSlotView(const rt::Ref<SlotLaunch>& launch,
                                             const rt::Ref<rt::Assets>& assets) = 0;
    virtual rt::Value getDetails() {  // by SlotDetailKeys and ClientSpecificationKeys
        constexpr const char* NONE = "Not Implemented";
        return rt::Value::map({{SlotDetailKeys::SLOT_VERSION, NONE},
                               {SlotDetailKeys::ASSET_VERSION, NONE},
                               {SlotDetailKeys::COMPONENTS_VERSION, NONE},
                               {SlotDetailKeys::CORE_VERSION, "1.3.4"}});
    }
    virtual void setCommsBridge(const rt::Ref<ICommsBridge>& bridge) = 0;
    virtual void destroy() {}

    // Back was pressed. It leaves the slot when no paytable was open.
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
