#include "slots/Table.hpp"

// Whatever a server answers, the reels come to rest and can be spun again, or the game says that it can't go on.

namespace {

std::string spinOf(int reels, const std::string& symbol, const std::string& more) {
    std::string text = "<SpinResult><Reels>";
    for (int reel = 0; reel < reels; ++reel) {
        text += "<Reel><Symbols>";
        for (int row = 0; row < 4; ++row) text += "<Symbol>" + (row + reel < 5 ? "A" : symbol) + "</Symbol>";
        text += "</Symbols></Reel>";
    }
    return text + "</Reels>" + more + "</SpinResult>";
}

constexpr const char* LEAST = "-2147483648";

}  // namespace

TEST(Answers, NoDamageKeepsTheReelsTurning) {
    const std::string least(LEAST);
    Table table(kelo::DeviceLayout::PHONE);
    for (const std::string& answer :
         {spinOf(7, "S", ""), spinOf(0, "", "<Wins><Win/></Wins>"), spinOf(5, "no such symbol", ""),
          spinOf(5, "W",
                 "<FreeSpinsRemaining>" + least +
                     "</FreeSpinsRemaining><Wins><Win><WinType>PayLine</WinType><PayLine>" + least +
                     "</PayLine></Win></Wins><WildMultipliers><WildMultiplier><Row>" + least +
                     "</Row><Column>" + least + "</Column></WildMultiplier></WildMultipliers>")}) {
        table.answers.push_back(answer);
        table.spin();
        table.untilRest();
    }
    const int before = table.spins;
    table.spin();
    table.untilRest();
    EXPECT_EQ(table.spins, before + 1);
}

TEST(Answers, AnUnknownOneIsReported) {
    Table table(kelo::DeviceLayout::PHONE);
    table.world.expectError("No game can go on with the answer Apology");
    table.answers.push_back("<Apology/>");
    table.spin();
    table.world.run(500_ms);
}
