#pragma once
#include "common/contracts/Device.hpp"
#include "common/utils/Text.hpp"
#include "runtime/file/Folders.hpp"

// Where the app's files lie on this device. SlotRelease.hpp has those of a slot.

namespace kelo {

// ---- What the app came with

inline rt::Path soundsFolder() {
    return rt::folders().install / "sound";
}
inline rt::Path embeddedAssetsDirectory() {  // of the skin, for this device; pictures come in one size
    return rt::folders().install / "skin" / layoutName() / "x1.0";
}
inline rt::Path embeddedSlotsDirectory() {
    return rt::folders().install / "slots" / valueOf(Device::getDeviceOS());
}
inline rt::Path localeFolder(const std::string& localeCode) {
    return rt::folders().install / "locale" / StringTools::toUpperCase(localeCode);
}
inline rt::Path translationsXmlFile(const std::string& localeCode) {
    return localeFolder(localeCode) / "translations.xml";
}
inline rt::Path streamPostsXmlFile(const std::string& localeCode) {
    return localeFolder(localeCode) / "viral" / "Stream.xml";
}

// ---- What it has fetched

inline rt::Path storageDirectory() {
    return Device::getDeviceOS() == DeviceOS::IOS ? rt::folders().cache : rt::folders().storage;
}
inline rt::Path musicFolder() {
    return storageDirectory() / "music";
}
inline rt::Path lobbyIconFolder() {
    return storageDirectory() / "lobbyIcons";
}
inline rt::Path slotsDirectory() {
    return storageDirectory() / "slots";
}

// ---- Slots in a web view: the local web server serves the root

inline rt::Path tesselRootDirectory() {
    return storageDirectory() / "tessel";
}
inline rt::Path tesselGamesDirectory() {
    return tesselRootDirectory() / "static-games";
}
inline rt::Path tesselWrappersDirectory() {
    return tesselRootDirectory() / "static-assets";
}
inline rt::Path tesselWrapperTempDirectory() {
    return tesselRootDirectory() / "tmp" / "wrapper";
}

}  // namespace kelo
