#include "model/machines/LobbyMetaData.hpp"

#include "common/logger/Log.hpp"
#include "common/utils/Text.hpp"
#include "model/app/Brand.hpp"
#include "runtime/file/Path.hpp"
#include "runtime/value/Json.hpp"
#include "runtime/value/Number.hpp"
#include "services/network/MobileAssetURLResolver.hpp"

namespace kelo {

namespace {

struct TileColours {
    std::uint32_t frame, text;
};
constexpr std::uint32_t WHITE = 0xFFFFFF;
constexpr TileColours COLOURS[] = {{0xFFC600, 0x1D0000}, {0xD50A7D, WHITE}, {0x25AFEF, WHITE},
                                   {0xB730E5, WHITE},    {0xF51A3A, WHITE}, {0xF06C23, WHITE},
                                   {0, WHITE},           {0, WHITE}};

constexpr std::string_view HEADER_TEXT = "header_text";

// The colour of its frame shows what kind of machine a tile belongs to. It differs between the brands.
struct ColourOfFlag {
    std::string_view label;
    LobbySkinStyleColour nox, other;
};
constexpr ColourOfFlag BY_FLAG[] = {
    {FlagTypes::PURCHASABLE, LobbySkinStyleColour::PINK, LobbySkinStyleColour::GOLD},
    {FlagTypes::FEATURED, LobbySkinStyleColour::PINK, LobbySkinStyleColour::RED},
    {FlagTypes::IS_NEW_SLOT, LobbySkinStyleColour::GOLD, LobbySkinStyleColour::GOLD},
    {FlagTypes::P2P_SLOT, LobbySkinStyleColour::PURPLE, LobbySkinStyleColour::PURPLE},
    {FlagTypes::HIGH_ROLLER, LobbySkinStyleColour::RED, LobbySkinStyleColour::RED},
    {FlagTypes::SEASONAL, LobbySkinStyleColour::ORANGE, LobbySkinStyleColour::ORANGE}};

std::string controlIconUrl(const Value& icon, int percent, const std::string& slot) {
    double width = icon["width"].toReal(), height = icon["height"].toReal();
    if (!icon["url"].truthy() || !icon["width"].truthy() || !icon["height"].truthy()) {
        logger<LobbyMetaData>().warning("Malformed Game Control icon data: [slot: " + slot + "]");
        return {};
    }
    double size = std::floor(std::max(width, height) * percent / 100 + 0.5);
    return MobileAssetURLResolver::completed(icon["url"].toText() + "=s" + rt::numberText(size));
}

}  // namespace

std::uint32_t getColourValue(LobbySkinStyleColour colour) {
    return COLOURS[std::size_t(colour)].frame;
}

std::uint32_t getTextColourValue(LobbySkinStyleColour colour) {
    return COLOURS[std::size_t(colour)].text;
}

LobbyMetaDataSlotSkin::LobbyMetaDataSlotSkin(std::string id)
    : skinID(std::move(id)),
      _colour(currentBrand == SkinType::NOX ? LobbySkinStyleColour::BLUE : LobbySkinStyleColour::GOLD) {}

void LobbyMetaDataSlotSkin::addFlag(std::string_view label) {
    _flags.emplace_back(label);
    if (label == FlagTypes::GRID_1x2) _size = LobbySkinStyleSize::TOWER;
    if (label == FlagTypes::GRID_2x2) _size = LobbySkinStyleSize::QUAD;
    for (auto [known, nox, other] : BY_FLAG)
        if (known == label) _colour = currentBrand == SkinType::NOX ? nox : other;
}

bool LobbyMetaDataSlotSkin::hasFlag(std::string_view label) const {
    return std::find(_flags.begin(), _flags.end(), label) != _flags.end();
}

void LobbyMetaDataSlotSkin::addStyle(const std::string& key, const Value& value) {
    if (key == HEADER_TEXT) {
        _styles.set(key, value);
        return;
    }
    _styles.set(key, Value(StringTools::replace(value.toText(), "#", "0x")).toUint());
}

std::optional<std::string> LobbyMetaDataSlotSkin::headerStyleText() const {
    Value text = _styles[HEADER_TEXT];
    if (text.isAbsent()) return {};
    return text.toText();
}

std::optional<std::uint32_t> LobbyMetaDataSlotSkin::style(std::string_view colourKey) const {
    Value colour = _styles[colourKey];
    if (colour.isAbsent()) return {};
    return colour.toUint();
}

std::string LobbyMetaDataSlotSkin::getIconURL(int percent) const {
    if (!icon["url"].isAbsent()) return controlIconUrl(icon, percent, skinID);
    const std::string size = std::to_string(percent) + "%";
    std::string address = icon[size].toText();
    if (address.empty())
        logger<LobbyMetaData>().warning("No Url found for Lobby Icon: [slot: " + skinID + ", size: " + size +
                                        "]");
    return address;
}

Value LobbyMetaData::getGlobalStyleValue(std::string_view key) const {
    Value value = _styles[key];
    return value.truthy() ? value : Value();
}

// ---- The documents

namespace {

bool isPreview(const Value& value) {
    return value.isText() ? StringTools::toLowerCase(value.text()) == "true" : value.truthy();
}

// Throws unless all are plain file names, since they become names of folders that are later deleted.
void checkNames(const LobbyMetaDataSlotSkin& skin) {
    for (const std::string* name : {&skin.skinID, &skin.skinVersion, &skin.skinAssetVersion})
        rt::Path::segment(*name);
    if (!skin.wrapperVersion.empty()) rt::Path::segment(skin.wrapperVersion);
}

Ref<LobbyMetaDataSlotSkin> readSkin(const Value& entry, const LobbyMetaData& lobby, bool isGameControl) {
    if (!entry["skin"].truthy()) rt::fail(0, "Slots must at least have a skin ID.");
    auto skin = rt::make<LobbyMetaDataSlotSkin>(entry["skin"].toText());
    auto take = [&](const char* key, std::string& text) {
        if (entry[key].truthy()) text = entry[key].toText();
    };
    take("name", skin->skinName);
    take("footer_text", skin->footerText);
    take("header_text", skin->headerText);
    take("minimum_version", skin->minimumVersion);
    take("signature", skin->signature);
    take("skin_version", skin->skinVersion);
    take("skin_asset_version", skin->skinAssetVersion);
    take("asset_root", skin->assetRoot);
    skin->isPreview = isPreview(entry["preview"]);
    skin->minimumLevel = entry["minimum_level"].toInt();
    if (isGameControl) take("wrapper_version", skin->wrapperVersion);

    if (!isGameControl || entry["icon"]["url"].truthy()) skin->icon = entry["icon"];
    if (Value flags = entry["flags"]; flags.truthy()) {
        if (!flags.isList()) rt::fail(0, "The flags of a slot are no list");
        for (const Value& label : flags.items()) skin->addFlag(label.text());
        bool isUpdated = skin->hasFlag(FlagTypes::TESSEL_UPDATED);
        skin->isTessel = isUpdated || skin->hasFlag(FlagTypes::TESSEL);
        if (!isGameControl)
            skin->wrapperVersion = lobby
                                       .getFlagValue(isUpdated ? FlagTypes::TESSEL_WRAPPER_UPDATED_VERSION
                                                               : FlagTypes::TESSEL_WRAPPER_VERSION)
                                       .toText();
    }
    for (const Value::Member& style : entry["style"].members()) skin->addStyle(style.key, style.value);
    checkNames(*skin);
    return skin;
}

}  // namespace

Ref<LobbyMetaData> readLobbyMetaData(std::string_view text, bool isGameControl) {
    Value document = rt::json::parse(text);
    Value skins = document["skins"];
    if (!document.isMap() || !(skins.isNone() || skins.isList())) rt::fail(0, "No lobby metadata");
    auto lobby = rt::make<LobbyMetaData>();
    if (document["style"].isMap()) lobby->_styles = document["style"];
    if (document["flags"].isMap()) lobby->_flags = document["flags"];
    for (const Value& entry : skins.items()) try {
            lobby->skins.push_back(readSkin(entry, *lobby, isGameControl));
        } catch (const rt::Error& error) {
            logger<LobbyMetaData>().warning("Ignoring slot skin: [Error: " + std::to_string(error.id) + ", " +
                                            error.what() + "]");
        }
    Value interval = document[isGameControl ? "refresh_interval" : "RefreshInterval"];
    if (!interval.isNone()) lobby->refreshInterval = interval.toInt() * 1_s;
    return lobby;
}

}  // namespace kelo
