#include <filesystem>

#include "Client.hpp"
#include "runtime/file/File.hpp"
#include "runtime/value/Json.hpp"

using namespace kelo;
using namespace kelo::server;

class ContentTest : public testing::Test {
protected:
    Value document(const std::string& address) {
        return rt::json::parse(rt::asText(server->answer({.address = address}).body));
    }
    std::size_t sizeOf(const std::string& file) {
        return server->answer({.address = "/static/" + file}).body.size();
    }

    kit::World world;
    Ref<Operator> server = rt::make<Operator>(Operator::Options{.isDebug = true});
};

TEST_F(ContentTest, HostsWhatTheLobbyLists) {
    const Value lobby = document("/metadata/v3/local-app/");
    EXPECT_GE(lobby["skins"].size(), 18u);
    EXPECT_EQ(lobby["flags"]["bonusinterval"].toInt(), 60) << "else the app takes the bonus for always ready";
    for (const Value& machine : lobby["skins"].items()) {
        const std::string id = machine["skin"].text(), code = machine["skin_version"].text(),
                          assets = machine["skin_asset_version"].text();
        std::vector<std::string> files;
        for (const auto& [size, icon] : machine["icon"].members())
            files.push_back(icon.text().substr(icon.text().find("icons/")));
        if (machine["flags"][0] == Value("tessel"))
            for (const char* ending : {".zip", ".digest.ios.chk"})
                files.push_back("static-games/" + id + "/" + assets + "/" + id + "." + assets + ending);
        else if (!machine["preview"].truthy())
            for (const char* layout : {"phone", "tablet"}) {
                files.push_back("slots/android/slots/slot_" + id + "." + code + ".module");
                files.push_back("slots/android/" + std::string(layout) + "/assets_" + id + "_" + layout +
                                "_etc." + assets + ".module");
            }
        for (const std::string& file : files) EXPECT_GT(sizeOf(file), 0u) << file;
        EXPECT_EQ(document("/static/translations/FR/slots/" + id + ".txt")[id + ".title"], machine["name"]);
    }
    EXPECT_GT(sizeOf("static-assets/" + lobby["flags"]["wrapperversion"].text() + "/social-wrapper.1.zip"),
              0u);
    EXPECT_GT(sizeOf("music/" + lobby["flags"]["lobbymusic"].text()), 0u);
}

TEST_F(ContentTest, AnIconHasAnotherAddressWhenItHasChanged) {
    server->options.files = rt::folders().temp;
    const rt::Path icon = rt::folders().temp / "icons" / (std::string(MACHINES[0].id) + "_50.png");
    const auto address = [&] {
        return document("/metadata/v3/local-app/")["skins"][0]["icon"]["50%"].text();
    };
    rt::file::write(icon, rt::asBytes("picture"));
    const std::string before = address();
    std::filesystem::last_write_time(icon.text(),
                                     std::filesystem::last_write_time(icon.text()) + std::chrono::seconds(2));
    EXPECT_NE(address(), before);
}
