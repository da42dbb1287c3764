#pragma once
#include "services/loads/AppFiles.hpp"

namespace kelo {

// The versions of a slot, and their files on this device. The id and the versions become parts of paths that are deleted
// later, so any that is no plain file name throws.
struct SlotRelease {
    std::string id, version, assetsVersion, wrapperVersion;
    bool isTessel = false;  // a page in a web view, not a module
    bool operator==(const SlotRelease&) const = default;

    // ---- The module and its assets, as the app came with them or has fetched them
    rt::Path embeddedSlotFile() const { return embeddedSlotsDirectory() / remoteSlotFileName(); }
    rt::Path embeddedSlotAssetsFile() const {
        return embeddedSlotsDirectory() / "x1.0" / remoteSlotAssetFileName();
    }
    rt::Path slotRootDirectory() const { return slotsDirectory() / id / "slot"; }
    rt::Path slotAssetsRootDirectory() const { return slotsDirectory() / id / "assets"; }
    rt::Path slotFile() const { return slotRootDirectory() / version / "slot.module"; }
    rt::Path slotAssetsFile() const {
        return slotAssetsRootDirectory() / assetsVersion / (layoutName() + "_asset" + assetsEnding());
    }
    std::string remoteSlotFileName() const { return "slot_" + id + "." + version + ".module"; }
    std::string remoteSlotAssetFileName() const {
        const std::string format(valueOf(Device::getCompressionFomat(Device::getDeviceOS())));
        return "assets_" + id + "_" + layoutName() + "_" + format + "." + assetsVersion + assetsEnding();
    }
    static const char* assetsEnding() { return Device::getDeviceOS() == DeviceOS::IOS ? ".zip" : ".module"; }

    // ---- The page
    rt::Path tesselGameRootDirectory() const { return tesselGamesDirectory() / id; }
    rt::Path getTesselGameByVersion() const { return tesselGameRootDirectory() / assetsVersion; }
    rt::Path tesselCheckSumFile() const {
        return tesselGameRootDirectory() / (id + "." + assetsVersion + ".chk");
    }
    rt::Path tesselSlotTempDirectory() const { return tesselRootDirectory() / "tmp" / id; }
    rt::Path tesselZipFile() const { return tesselSlotTempDirectory() / (id + "." + assetsVersion + ".zip"); }

    // ---- The wrapper around the page, which several slots share
    rt::Path getTesselWrapperByVersion() const { return tesselWrappersDirectory() / wrapperVersion; }
    rt::Path tesselWrapperCheckSumFile() const {
        return tesselWrappersDirectory() / ("social-wrapper." + wrapperVersion + ".chk");
    }
    rt::Path tesselWrapperFile() const {
        return tesselWrapperTempDirectory() / ("social-wrapper." + wrapperVersion + ".zip");
    }
};

}  // namespace kelo
