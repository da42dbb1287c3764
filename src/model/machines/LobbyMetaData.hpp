#pragma once
#include "common/utils/Enumeration.hpp"
#include "runtime/record/Record.hpp"
#include "runtime/value/Value.hpp"

// What the content services tell about the lobby: its machines, the promotions of the day and the background.

namespace kelo {

using rt::List;
using rt::Ref;
using rt::Value;

// Labels of flags, and keys of global styles.
namespace FlagTypes {
inline constexpr std::string_view
    // of a machine
    TESSEL = "tessel",
    TESSEL_UPDATED = "updatedtessel", DOUBLE_XP = "doublexp", DOUBLE_BETS = "doublebets",
    IS_NEW_SLOT = "isnew", P2P_SLOT = "p2ponly", FEATURED = "featured", GRID_2x2 = "grid2x2",
    GRID_1x2 = "grid1x2", HIGH_ROLLER = "highlimit", SEASONAL = "haunted", PURCHASABLE = "purchasable",
    // of the whole lobby; only the values of the first six are read
    BONUS_ALLOCATION_SIGNATURE = "signature", BONUS_ALLOCATION_INTERVAL = "bonusinterval",
    TESSEL_WRAPPER_VERSION = "wrapperversion", TESSEL_WRAPPER_UPDATED_VERSION = "updatedwrapperversion",
    LOBBY_MUSIC = "lobbymusic", TESSEL_MINIMUM_OS = "tesselminimumos", DOUBLE_XP_GLOBAL = "doublexpglobal",
    DOUBLE_BETS_GLOBAL = "doublebetsglobal", PURCHASABLE_GLOBAL = "purchasableglobal",
    IS_DOUBLE_BONUS = "bonusmultiplier", ACHIEVEMENT_SUPPRESSED = "achievementsuppressed",
    FINANCIAL_MOTD_SUPPRESSED = "financialmotdssuppressed", PLUS_MODE_SUPPRESSED = "vipplussuppressed",
    WELCOME_BONUS_ENABLED = "welcomebonusenabled", ALL_SLOTS_TEMP_UNLOCKED = "tempunlock",
    // styles
    STYLE_LOBBY_BG_COLOUR = "lobby_bg_colour", STYLE_LOBBY_BG_TILE = "lobby_bg_image",
    STYLE_LOBBY_BG_LEFT = "lobby_bg_image_left", STYLE_LOBBY_BG_CENTRE = "lobby_bg_image_centre",
    STYLE_LOBBY_BG_RIGHT = "lobby_bg_image_right";
}  // namespace FlagTypes

enum class LobbySkinStyleSize { SQUARE, TOWER, QUAD };  // one cell, a column of two cells, two columns
enum class LobbySkinStyleColour { GOLD, PINK, BLUE, PURPLE, RED, ORANGE, GREEN, LIME };
constexpr auto textsOf(LobbySkinStyleColour) {
    return Texts{"Gold", "Pink", "Blue", "Purple", "Red", "Orange", "Green", "Lime"};
}
std::uint32_t getTextColourValue(LobbySkinStyleColour colour);
// Nothing in the app calls this yet, since frames and ribbons are pictures. It is the colour to tint one; 0: none.
std::uint32_t getColourValue(LobbySkinStyleColour colour);

// A machine as the service describes it.
class LobbyMetaDataSlotSkin : public rt::Object {
public:
    explicit LobbyMetaDataSlotSkin(std::string id);

    const std::string skinID;
    std::string skinName, skinVersion = "-1", skinAssetVersion = "-1", footerText, headerText, minimumVersion;
    std::string signature;  // goes back to the servers with spins and with the purchase of the machine
    std::string wrapperVersion, assetRoot;
    int minimumLevel = 0;
    bool isPreview = false, isTessel = false;
    Value icon;  // the addresses of its picture

    void addFlag(std::string_view label);  // some flags set the tile's size or colour; the last one wins
    bool hasFlag(std::string_view label) const;
    LobbySkinStyleSize size() const { return _size; }
    LobbySkinStyleColour colour() const { return _colour; }

    // Texts and colours that only this tile has.
    void addStyle(const std::string& key, const Value& value);
    std::optional<std::string> headerStyleText() const;
    std::optional<std::uint32_t> style(std::string_view colourKey) const;  // "header_colour"

    // The address of the picture in this percentage of its full size. Game control offers any size, the operator's
    // content service only some.
    static constexpr int DEFAULT_ICON_SIZE = 39;
    std::string getIconURL(int percent = DEFAULT_ICON_SIZE) const;

private:
    std::vector<std::string> _flags;
    Value _styles = Value::map();
    LobbySkinStyleSize _size = LobbySkinStyleSize::SQUARE;
    LobbySkinStyleColour _colour;
};

class LobbyMetaData : public rt::Object {
public:
    List<LobbyMetaDataSlotSkin> skins;  // in the service's order
    rt::Ms refreshInterval = 60_s;

    bool hasFlag(std::string_view label) const { return !_flags[label].isAbsent(); }
    Value getFlagValue(std::string_view label) const { return _flags[label]; }
    void removeFlag(std::string_view label) { _flags.erase(label); }
    Value getGlobalStyleValue(std::string_view key) const;  // absent when it is not set

private:
    friend Ref<LobbyMetaData> readLobbyMetaData(std::string_view text, bool isGameControl);
    Value _flags = Value::map(), _styles = Value::map();
};

// Throws when the text is no lobby metadata. A machine that can't be read is left out.
Ref<LobbyMetaData> readLobbyMetaData(std::string_view text, bool isGameControl);

}  // namespace kelo
