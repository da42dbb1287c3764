#include "desktop/PageServer.hpp"

#include <filesystem>
#include <list>

#include "kit/Visitor.hpp"
#include "kit/World.hpp"
#include "runtime/file/File.hpp"

using namespace rt;
using kit::Visitor;

namespace {

std::string ask(int port, const std::string& path, in_addr_t host = INADDR_LOOPBACK) {
    return Visitor(port, host).ask(path);
}

}  // namespace

TEST(PageServer, ServesOnlyWhatLiesBelowItsFolder) {
    kit::World world;
    kit::FreshFolders& fresh = world.files;
    const Path root = fresh.folders.storage / "tessel", other = fresh.folders.storage / "other";
    for (const Path& file :
         {root / "game" / "index.html", *root.below("game/a b.js"), other / "secret", other / "a.js"})
        ASSERT_FALSE(file::write(file, asBytes("content of " + std::string(file.name()))));
    std::filesystem::create_symlink(other.text(), (root / "link").text());

    auto server = make<PageServer>(0);
    ASSERT_TRUE(server->start(root));
    ASSERT_TRUE(server->start(root));
    int port = server->port();
    std::string page = ask(port, "/game/index.html?cb=1");
    EXPECT_NE(page.find("text/html"), page.npos);
    EXPECT_NE(page.find("content of index.html"), page.npos);
    EXPECT_NE(ask(port, "/game/a%20b.js").find("text/javascript"), page.npos);
    EXPECT_EQ(ask(port, "/game/index.html", INADDR_LOOPBACK + 1), "") << "another address of this machine";
    for (const char* path :
         {"/", "/game", "/game/", "/../other/secret", "/game/../../other/secret", "/%2e%2e/other/secret",
          "/..%2fother/secret", "/link/secret", "//etc/hostname", "/none"})
        EXPECT_TRUE(ask(port, path).starts_with("HTTP/1.1 404")) << path;

    auto second = make<PageServer>(port);
    EXPECT_FALSE(second->start(root)) << "the port is taken";
    server->stop();
    server->stop();
    EXPECT_EQ(ask(port, "/game/index.html"), "");
    EXPECT_TRUE(second->start(other));
    EXPECT_NE(ask(port, "/a.js").find("content of a.js"), std::string::npos);
    world.run(1_ms);
}

TEST(PageServer, KeepsNobodyWaitingForSlowOrWordyVisitors) {
    kit::World world;
    const Path root = world.files.folders.storage;
    ASSERT_FALSE(file::write(root / "page.html", asBytes("content")));
    auto server = make<PageServer>(0);
    ASSERT_TRUE(server->start(root));

    std::list<Visitor> silent;
    for (int i = 0; i < 200; ++i) silent.emplace_back(server->port());
    EXPECT_NE(ask(server->port(), "/page.html").find("content"), std::string::npos);

    std::string lines;
    while (lines.size() < 1'000'000) lines += "a: b\r\n";
    EXPECT_EQ(Visitor(server->port()).ask("/page.html", lines).find("content"), std::string::npos);
}
