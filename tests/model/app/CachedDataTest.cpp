#include "model/app/CachedData.hpp"

#include <sys/wait.h>
#include <unistd.h>
#include <csignal>

#include "kit/World.hpp"
#include "runtime/file/File.hpp"

using namespace kelo;

TEST(CachedData, OutlastsTheRun) {
    kit::World world;
    {
        auto data = rt::make<MobileCachedDataProxy>();
        EXPECT_FALSE(data->mute());
        EXPECT_TRUE(data->retrieveDate(CachedSetting::INSTALL_DATE).isNone());
        data->storeDate(CachedSetting::INSTALL_DATE, {5_s});
        data->updateClaimedGiftsCookie({"old", "new"}, {1000_ms});
        data->updateClaimedGiftsCookie({"new"}, {1001_ms});
        data->pruneClaimedGiftsCookie({8201_ms}, 7200_ms);
        data->setCoinGiftFilterHistory(rt::Value::map({{"ada", 3}}));
        data->storeCredentials(rt::Secret("sesame"));
        data->setMute(true);
    }
    auto data = rt::make<MobileCachedDataProxy>();
    EXPECT_TRUE(data->mute());
    EXPECT_EQ(data->retrieveDate(CachedSetting::INSTALL_DATE), Date{5_s});
    EXPECT_TRUE(data->isUnclaimedGift("old"));
    EXPECT_FALSE(data->isUnclaimedGift("new"));
    EXPECT_EQ(data->getCoinGiftFilterHistory()["ada"], rt::Value(3));
    EXPECT_EQ(data->retrieveCredentials().reveal(), "sesame");
}

TEST(CachedData, IsWholeAfterAKillInTheMiddleOfAWrite) {
    constexpr int LENGTH = 1 << 20;
    kit::World world;
    const rt::Path file = rt::folders().storage / "settings", unfinished = file.neighbour(".new");
    rt::make<MobileCachedDataProxy>()->store("text", std::string(LENGTH, 'a'));
    for (int kill = 0; kill < 10; ++kill) {
        pid_t writer = fork();
        if (writer == 0) {
            auto data = rt::make<MobileCachedDataProxy>();
            for (char letter = 'a';; letter = letter == 'z' ? 'a' : char(letter + 1))
                data->store("text", std::string(LENGTH, letter));
        }
        while (!rt::file::exists(unfinished)) {}
        ::kill(writer, SIGKILL);
        waitpid(writer, nullptr, 0);
        std::string text = rt::make<MobileCachedDataProxy>()->retrieve("text");
        ASSERT_EQ(text.size(), std::size_t(LENGTH));
        EXPECT_EQ(text, std::string(LENGTH, text[0]));
        ASSERT_FALSE(rt::file::remove(unfinished));
    }
}
