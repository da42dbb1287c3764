#include "main/SkinAndTexts.hpp"

#include "common/contracts/Q9Error.hpp"
#include "common/logger/Log.hpp"
#include "common/notes/ApplicationNotes.hpp"
#include "common/utils/Text.hpp"
#include "model/app/DeviceProxy.hpp"
#include "model/locale/LocaleProxy.hpp"
#include "runtime/file/File.hpp"
#include "runtime/file/Folders.hpp"
#include "runtime/value/Json.hpp"
#include "runtime/value/Xml.hpp"
#include "services/loads/AppFiles.hpp"
#include "services/native/ToolsExtProxy.hpp"
#include "services/network/MobileSessionProxy.hpp"
#include "shell/skin/ComponentSkins.hpp"

namespace kelo {

namespace {

constexpr unsigned SKIN_ERROR = 90001;

rt::Value readSkinFile(const rt::Path& file) {
    if (!rt::file::exists(file))
        rt::fail(0, "File '" + file.text() +
                        "' not found in the 'package'. You may need to build the data package");
    try {
        return rt::json::parse(rt::asText(*rt::file::read(file)));
    } catch (const rt::Error& error) {
        logger<LoadSkinConfigurationCommand>().error("Unable to parse skin details [" + file.text() + ": " +
                                                     error.what() + "]");
        return {};
    }
}

void readTexts(const rt::Path& file) {
    Locale::getInstance().addStrings(rt::make<rt::Xml>(rt::asText(*rt::file::read(file)))->root());
}

}  // namespace

void LoadSkinConfigurationCommand::run() {
    const rt::Path skins = rt::folders().install / "skin",
                   layout = skins / valueOf(core().proxy<DeviceProxy>().layout());
    rt::Value fonts = readSkinFile(layout / "fonts.json"), buttons = readSkinFile(skins / "buttons.json"),
              skin = readSkinFile(layout / "skin.json"),
              components = readSkinFile(layout / "components.json");
    if (!fonts.truthy() || !buttons.truthy() || !skin.truthy() || !components.truthy())
        return send(NotesApplication::FATAL_ERROR, rt::make<Q9Error>(SKIN_ERROR, "Failed to load Skin Data"));
    SkinMap::setFontStylesData(fonts);
    SkinMap::setButtonStylesData(buttons);
    SkinMap::setSkinData(skin);
    core().proxy<MobileSessionProxy>().assetUrlResolver->skinId = SkinMap::id();
    ComponentSkinMap::setComponentSkinData(components);
    send(NotesSkin::CONFIGURE_SKIN_VIEW_BUILDERS);
    complete();
}

// Reads English first, so that texts which the device's language lacks stay English.
void LoadLocaleDataCommand::run() {
    auto& session = core().proxy<MobileSessionProxy>();
    auto& locale = core().proxy<LocaleProxy>();
    locale.setSupportedLocaleCodes(
        StringTools::split(session.getExternalParam("supportedCountryCodes"), ','));
    std::string language = core().proxy<ToolsExtProxy>().tools->getUserPreferredLanguageCode();
    std::vector<std::string> codes{LocaleProxy::DEFAULT_LOCALE_CODE};
    language = StringTools::toUpperCase(language);
    if (language != codes[0] && locale.supportsLocaleCode(language)) codes.insert(codes.begin(), language);
    try {
        for (auto code = codes.rbegin(); code != codes.rend(); ++code) readTexts(translationsXmlFile(*code));
    } catch (const rt::Error& error) {
        logger<LoadLocaleDataCommand>().error(error.what());
        return send(NotesApplication::FATAL_ERROR,
                    rt::make<Q9Error>(Q9Error::LOAD_LOCALE_ERROR, "Failed to load Primary Locale"));
    }
    locale.setLocaleCodesInOrderOfPreference(codes);
    complete();
}

}  // namespace kelo
