#include <filesystem>
#include <fstream>

#include "desktop/Desktop.hpp"
#include "kit/FreshFolders.hpp"
#include "kit/Search.hpp"
#include "kit/Skin.hpp"
#include "main/Start.hpp"
#include "services/native/ToolsInterface.hpp"

using namespace kelo;

namespace {

namespace fs = std::filesystem;

// Copies the package, but with one file changed or missing.
void install(const fs::path& from, const fs::path& to, const fs::path& file, const char* content) {
    const fs::path changed = *file.begin();
    fs::create_directory(to);
    for (const auto& part : fs::directory_iterator(from))
        if (part.path().filename() != changed) fs::create_symlink(part, to / part.path().filename());
    if (changed != file)
        return install(from / changed, to / changed, file.lexically_relative(changed), content);
    if (content) std::ofstream(to / file) << content;
}

struct Outcome {
    int code;
    std::string told;  // on the console
};

Outcome runWith(const char* file, const char* content) {
    kit::FreshFolders files;
    install(kit::package().text(), files.folders.install.text(), file, content);
    testing::internal::CaptureStderr();
    int code = [&] {
        Desktop desktop({.offscreen = true, .install = files.folders.install, .files = files.root});
        return runApp(desktop);
    }();
    return {code, testing::internal::GetCapturedStderr()};
}

std::size_t count(const std::string& text, std::string_view part) {
    std::size_t found = 0;
    for (std::size_t at = 0; (at = text.find(part, at)) != text.npos; at += part.size()) ++found;
    return found;
}

}  // namespace

TEST(Start, EndsWithOneMessageWhenTheInstallationIsDamaged) {
    struct Case {
        const char *file, *content, *message;  // no content: the file is missing
    };
    const std::string descriptor = "<application><id>a</id><versionNumber>1</versionNumber></application>";
    for (auto [file, content, message] :
         {Case{"config", nullptr, "File 'config' not found"},
          {"config", "{\"server\": ", "/config: "},
          {"config", "[]", "File 'config' holds no settings"},
          {"config", "{}", "Missing required 'server' parameter"},
          {"config", R"({"server": "localhost"})", "Missing required 'googleAnalyticsId'"},
          {"config", R"({"server": "localhost", "googleAnalyticsId": "x"})", "lacks 'phoneStageWidth'"},
          {"application.xml", nullptr, "File 'application.xml' not found"},
          {"application.xml", "<application>", "/application.xml: "},
          {"application.xml", descriptor.c_str(), "has no element 'filename'"},
          {"skin/buttons.json", nullptr, "buttons.json' not found"},
          {"skin/buttons.json", "{", "App: The app could not start."},
          {"skin/phone/x1.0/core", nullptr, "App: The app could not start."},
          {"skin/phone/x1.0/core/core-0.png", "", "App: The app could not start."},
          {"fonts/families.json", nullptr, "/families.json: "}}) {
        auto [code, told] = runWith(file, content);
        EXPECT_EQ(code, 1) << file;
        EXPECT_EQ(count(told, message), 1u) << message << " in:\n" << told;
    }
}

TEST(Start, WritesEachLineOnceToTheConsole) {
    for (const char* debug : {"false", "true", "false"}) {
        std::string settings = R"({"server": "localhost", "googleAnalyticsId": "x", "debug": ")";
        // The start ends because the settings lack the size of the stage.
        Outcome run = runWith("config", (settings + debug + "\"}").c_str());
        EXPECT_EQ(count(run.told, "lacks 'phoneStageWidth'"), 1u) << run.told;
    }
}

TEST(Desktop, ShowsTheSystemsNotesAboveAll) {
    kit::FreshFolders files;
    Desktop desktop({.offscreen = true, .install = kit::package(), .files = files.root});
    desktop.fonts.load(kit::package() / "fonts");
    rt::make<ToolsInterface>()->toast("Press once more");
    EXPECT_TRUE(kit::find(desktop.stage->top(), "Press once more"));
}
