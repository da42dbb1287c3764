#include "main/ConfigurationFile.hpp"

#include "runtime/file/File.hpp"
#include "runtime/value/Json.hpp"
#include "runtime/value/Xml.hpp"

namespace kelo {

using namespace rt;

namespace {

template <class Parse>
auto readFile(const Path& file, Parse parse) {
    if (!file::exists(file))
        fail(0, "File '" + std::string(file.name()) +
                    "' not found in the 'package' directory. You may need to build the data package");
    try {
        return parse(asText(*file::read(file)));
    } catch (const Error& error) { fail(error.id, file.text() + ": " + error.what()); }
}

}  // namespace

Value readConfiguration(const Path& install) {
    constexpr std::pair<const char*, const char*> FROM_DESCRIPTOR[] = {{"nativeApplicationId", "id"},
                                                                       {"version", "versionNumber"},
                                                                       {"filename", "filename"},
                                                                       {"name", "name"}};
    Value settings = readFile(install / "config", json::parse);
    if (!settings.isMap()) fail(0, "File 'config' holds no settings");
    auto descriptor =
        readFile(install / "application.xml", [](std::string_view text) { return make<Xml>(text); });
    for (auto [key, element] : FROM_DESCRIPTOR) {
        Xml::Node node = descriptor->root().child(element);
        if (!node) fail(0, "File 'application.xml' has no element '" + std::string(element) + "'");
        settings.set(key, node.text());
    }
    return settings;
}

}  // namespace kelo
