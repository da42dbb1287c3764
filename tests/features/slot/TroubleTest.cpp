#include "runtime/record/Describe.hpp"
#include "SlotInTheApp.hpp"

using namespace kelo;

// Fails when and how the test says.
struct FaultySlot : ISlotGame {
    inline static std::string s_fault;
    static void pass(const char* place) {
        if (s_fault == place) rt::fail(0, std::string("Broken in ") + place);
    }

    Ref<rt::Node> createSlotView(const Ref<SlotLaunch>&, const Ref<rt::Assets>&) override {
        pass("createSlotView");
        auto view = rt::make<rt::Container>();
        view->onFrame(this, [this] {
            if (++_frames <= FRAMES) pass("each frame");
        });
        return view;
    }
    void setCommsBridge(const Ref<ICommsBridge>& bridge) override {
        pass("setCommsBridge");
        bridge->responder.add(this, [] { pass("an answer"); });
        if (s_fault == "silence") return;
        bridge->sender.dispatch(rt::Value::map({{"event", "Handshake"}, {"gameSkin", "sample"}}));
    }
    void destroy() override { pass("destroy"); }

    static constexpr int FRAMES = 3;

private:
    int _frames = 0;
};
BOOST_DESCRIBE_STRUCT(FaultySlot, (), ())

namespace {

struct TroubleWithASlot : SlotInTheApp {
    TroubleWithASlot() {
        rt::types().add<FaultySlot>();
        for (int i = 0; i < FaultySlot::FRAMES; ++i) world.expectError("Broken in each frame");
    }
};

}  // namespace

TEST_P(TroubleWithASlot, EndsInTheLobby) {
    download();
    std::filesystem::copy_file(FAULTY_MODULE, machine().slotFile().text(),
                               std::filesystem::copy_options::overwrite_existing);
    for (const char* fault : {"createSlotView", "setCommsBridge", "an answer", "each frame", "silence"}) {
        FaultySlot::s_fault = fault;
        select();
        for (int i = 0; i < 200 && !screen.find("OK"); ++i) world.run(FRAME);
        world.run(rt::Ms{2000});
        world.loop.sleep(rt::Ms{60'000});  // while the player reads, it goes on failing
        world.run(rt::Ms{2000});
        screen.tap("OK");
        world.run(rt::Ms{1000});
        EXPECT_TRUE(isIn(GameState::LOBBY)) << fault;
        EXPECT_FALSE(screen.find("OK")) << fault << ": one message is enough";
    }
    FaultySlot::s_fault = "destroy";
    play();
    app->back();
    EXPECT_TRUE(isIn(GameState::LOBBY));
}

INSTANTIATE_TEST_SUITE_P(Layouts, TroubleWithASlot, kit::LAYOUTS, kit::nameOfLayout);
