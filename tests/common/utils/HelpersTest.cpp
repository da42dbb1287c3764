#include "common/utils/EventMap.hpp"
#include "common/utils/HashMap.hpp"
#include "common/utils/Random.hpp"
#include "common/utils/Timeout.hpp"
#include "kit/World.hpp"

using namespace kelo;
using namespace rt;

TEST(HashMap, AnEmptyTextKeepsItsPlaceButCountsAsAbsent) {
    HashMap map;
    map.put("a", "1");
    map.put("b", "");
    map.put("a", "2");
    EXPECT_EQ(map.keys(), (std::vector<std::string>{"b", "a"}));
    EXPECT_FALSE(map.containsKey("b"));
    EXPECT_EQ(*map.getValue("a"), "2");
    map.remove("b");
    EXPECT_EQ(map.length(), 1u);
}

TEST(Timeout, RunsOutOnceAfterTheLastReset) {
    kit::World world;
    int count = 0;
    auto timeout = make<Timeout>(2_s), never = make<Timeout>(Timeout::DISABLED);
    timeout->sigTimeout.add(timeout.get(), [&] { ++count; });
    never->sigTimeout.add(never.get(), [&] { ++count; });
    never->reset();
    timeout->reset();
    world.run(1_s);
    timeout->reset();
    world.run(1.9_s);
    EXPECT_EQ(count, 0);
    world.run(10_s);
    EXPECT_EQ(count, 1);

    world.app.deactivate();
    timeout->reset();
    world.run(10_s);
    world.app.activate();
    world.run(1.9_s);
    EXPECT_EQ(count, 1) << "nothing runs out in the background";
    world.run(0.2_s);
    EXPECT_EQ(count, 2);
    EXPECT_THROW(make<Timeout>(49_ms), Error);
}

TEST(GrowingPause, GivesAServerInTroubleRest) {
    struct Asker : Object {
        void ask() {
            ++questions;
            pause->reset();
        }
        int questions = 0;
        const Ref<GrowingPause> pause = make<GrowingPause>(this, &Asker::ask);
    };
    kit::World world;
    const auto asker = make<Asker>();
    auto questionsIn = [&](Ms time) {
        world.run(time);
        return std::exchange(asker->questions, 0);
    };
    asker->ask();
    EXPECT_EQ(questionsIn(3600_s), 12);
    EXPECT_EQ(questionsIn(3600_s), 6);

    world.app.deactivate();
    EXPECT_EQ(questionsIn(3600_s), 0);
    world.app.activate();
    EXPECT_EQ(questionsIn(16_s), 2) << "the network may be back with the player";
    asker->pause->stop();
    EXPECT_EQ(questionsIn(3600_s), 0);
    asker->pause->reset();
    EXPECT_EQ(questionsIn(16_s), 2) << "after a success it begins anew";
}

TEST(EventMap, RefusesTheSameMappingTwiceAndEndsAll) {
    kit::World world;
    struct Loader : Object {
        Events events;
    };
    struct Job : Object {
        void hear(Event&) { ++heard; }
        int heard = 0;
        EventMap map{this};
    };
    auto loader = make<Loader>();
    auto job = make<Job>();
    job->map.add(loader->events, "done", &Job::hear);
    EXPECT_THROW(job->map.add(loader->events, "done", &Job::hear), Error);
    loader->events.dispatch(*make<Event>("done"));
    job->map.removeAll();
    loader->events.dispatch(*make<Event>("done"));
    EXPECT_EQ(job->heard, 1);
}

TEST(Random, DrawsBothEndsAndWholeSubsets) {
    bool low = false, high = false;
    for (int i = 0; i < 1000; ++i) {
        int drawn = randomRange(-1, 1);
        low |= drawn == -1;
        high |= drawn == 1;
        ASSERT_LE(std::abs(drawn), 1);
    }
    EXPECT_TRUE(low && high);
    EXPECT_EQ(ArrayUtils::getRandomSubset(std::vector{1, 2, 3}, 3).size(), 3u);
    EXPECT_THROW(ArrayUtils::getRandomSubset(std::vector{1, 2, 3}, 4), Error);
    EXPECT_EQ(generateUTT().size(), 16u);
}
