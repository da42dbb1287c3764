/*
 * Sends lines through the log and looks at what reaches its targets. Log keeps its targets and
 * level outside any object, so the fixture adds a target before each test and restores both
 * afterwards. A line must first pass the level and then the filters of each target.
 */
#include "common/logger/Log.hpp"

#include "common/logger/Targets.hpp"
#include "kit/Witness.hpp"
#include "kit/World.hpp"
#include "runtime/object/Log.hpp"

using namespace kelo;

namespace {

// Keeps the lines that pass the filters as formatted text and only counts those that the filters
// reject.
struct Lines : LogTarget {
    void writeLine(std::string_view name, std::string_view message, LogLevel level) override {
        written.push_back(formatMessage(name, message, level));
    }
    void ignoredLine(std::string_view, std::string_view, LogLevel) override { ++ignored; }
    std::vector<std::string> written;
    int ignored = 0;
};

struct LogTest : testing::Test {
    LogTest() { Log::addTarget(lines); }
    ~LogTest() override {
        Log::destroy();
        // The level would otherwise stay at WARNING or OFF for the next test.
        Log::setLevel(LogLevel::DEBUG);
    }
    kit::World world;
    rt::Ref<Lines> lines = rt::make<Lines>();
    const Logger& log = Log::getLogger("shop.Till");
};

}  // namespace

TEST_F(LogTest, TheLevelKeepsLinesFromEveryTarget) {
    Log::setLevel(LogLevel::WARNING);
    lines->filters = {"none"};
    log.info("unseen");
    // The level stopped the line before the filters saw it, so it does not even count as ignored.
    EXPECT_EQ(lines->ignored, 0);
    // The beginning of a logger's name is enough: "shop.T" lets shop.Till through.
    lines->filters = {"none", "shop.T"};
    log.critical("c");
    log.warning("w");
    log.debug("d");
    Log::setLevel(LogLevel::OFF);
    log.critical("c");
    EXPECT_EQ(lines->written,
              (std::vector<std::string>{"CRITICAL: shop.Till:: c", "WARNING: shop.Till:: w"}));
}

TEST_F(LogTest, DatesHaveNoLeadingZeros) {
    lines->showDate = lines->showTime = true;
    lines->showCategory = lines->showLevel = false;
    // Months count from 0 and years from 1900, so 2 and 127 mean March 2027.
    std::tm start{.tm_sec = 3, .tm_min = 5, .tm_hour = 9, .tm_mday = 1, .tm_mon = 2, .tm_year = 127};
    // Lets mktime find out whether daylight saving applies.
    start.tm_isdst = -1;
    // The jump is relative, hence the current time is subtracted. The 42 ms appear as ".42",
    // without a leading zero.
    world.loop.jumpWallClock(std::mktime(&start) * 1_s + 42_ms - world.loop.wallMs());
    log.info("x");
    EXPECT_EQ(lines->written.back(), "2027/3/1: 9:5:3.42: x");
}

TEST_F(LogTest, TheRuntimeAndTheLogWindowAreWiredIn) {
    auto& core = rt::Core::get("lobby");
    auto panel = rt::make<kit::Witness>();
    // The panel keeps what this handler returns, and take() hands it out below.
    panel->hear(NotesLogTarget::WRITE_LINE, [](const std::string& line) { return line; });
    core.add(panel);
    Log::addTarget(rt::make<MvcLogTarget>(rt::Ref<rt::Core>(&core)));
    rt::log(rt::Level::error, "Network", "gone");
    EXPECT_EQ(panel->take(), "ERROR: Network:: gone ");
    // The same line reached the fixture's target too, and only once.
    EXPECT_EQ(lines->written.size(), 1u);
}
