#pragma once
#include <filesystem>

#include "common/contracts/Device.hpp"
#include "model/locale/Locale.hpp"
#include "runtime/file/File.hpp"
#include "runtime/file/Folders.hpp"
#include "runtime/value/Json.hpp"
#include "shell/skin/ComponentSkins.hpp"

// Gives tests of views the skin that the app is shipped with. Their programs depend on the target `package-made`.

namespace kit {

inline rt::Path package() {  // the files that are installed with the app, from this build
    return rt::Path(std::filesystem::read_symlink("/proc/self/exe").parent_path().string()) / "package";
}

inline void install() {  // into the test's own folders
    std::filesystem::create_directory_symlink(package().text(), rt::folders().install.text());
}

inline void wearSkin(kelo::DeviceLayout layout) {
    rt::Path shared = package() / "skin", own = shared / kelo::valueOf(layout);
    auto read = [](const rt::Path& file) { return rt::json::parse(rt::asText(*rt::file::read(file))); };
    kelo::setCurrentLayout(layout);
    kelo::SkinMap::setFontStylesData(read(own / "fonts.json"));
    kelo::SkinMap::setButtonStylesData(read(shared / "buttons.json"));
    kelo::SkinMap::setSkinData(read(own / "skin.json"));
    kelo::ComponentSkinMap::setComponentSkinData(read(own / "components.json"));
}

inline void readTexts() {
    rt::Path file = package() / "locale" / "EN" / "translations.xml";
    kelo::Locale::getInstance().addStrings(rt::make<rt::Xml>(rt::asText(*rt::file::read(file)))->root());
}

}  // namespace kit
