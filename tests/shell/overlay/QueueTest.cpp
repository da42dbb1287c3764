#include "kit/Witness.hpp"
#include "kit/World.hpp"
#include "shell/overlay/BaseSlotsOverlay.hpp"
#include "shell/overlay/OverlayProxy.hpp"
#include "shell/Register.hpp"

using namespace kelo;
using rt::make;

namespace {

struct BareView : BaseSlotsOverlayView {
    using BaseSlotsOverlayView::BaseSlotsOverlayView;
    void init() override {}
};

struct Queue : testing::Test {
    Queue() {
        registerOverlay(core);
        core.add(make<OverlayProxy>());
        witness->hear(NotesOverlay::SEQUENCE_STARTED, "start")
            .hear(NotesOverlay::ADD_TO_DISPLAYLIST,
                  [](const OverlayVO& overlay) { return "+" + overlay->name(); })
            .hear(NotesOverlay::REMOVE_FROM_DISPLAYLIST,
                  [](const OverlayVO& overlay) { return "-" + overlay->name(); })
            .hear(NotesOverlay::SEQUENCE_COMPLETED, "end");
        core.add(witness);
    }
    OverlayProxy& queue() { return core.proxy<OverlayProxy>(); }

    // A small letter adds a pop-up at the end, a capital one at the front. "x": the player closes the current pop-up,
    // "-": something else removes it, "!": closes all, "1": leaves only the current one, "p" and "r": pause and
    // resume, "(" and ")": hold the next one back and release it, ".": time passes.
    std::string play(std::string_view steps) {
        for (char step : steps) switch (step) {
                case 'x': queue().activeOverlay()->view->sigClosed.dispatch(); break;
                case '-': queue().removeActiveOverlay(); break;
                case '!': queue().closeAll(); break;
                case '1': queue().removeAllButTheCurrentOverlay(); break;
                case 'p': queue().pauseOverlayDisplay(true); break;
                case 'r': queue().pauseOverlayDisplay(false); break;
                case '(': holds.push_back(queue().hold()); break;
                case ')': holds.pop_back(); break;
                case '.': world.run(400_ms); break;
                default: add(step);
            }
        return witness->take();
    }
    void add(char name) { queue().addOverlay(overlay({name}), std::isupper(name) ? 0 : OverlayProxy::LAST); }
    OverlayVO overlay(const std::string& name) const {
        return make<BaseSlotsOverlayMediator>(name, make<BareView>(*assets));
    }

    kit::World world;
    rt::Core& core = rt::Core::get("lobby");
    rt::Ref<kit::Witness> witness = make<kit::Witness>();
    rt::Ref<CompatibleAssetsManager> assets = make<CompatibleAssetsManager>(nullptr);
    std::vector<rt::Ref<rt::Object>> holds;
};

}  // namespace

TEST_F(Queue, ShowsOnePopUpAtATimeWithinASequence) {
    const std::pair<const char*, const char*> CASES[] = {
        {"ax", "start +a "},
        {"ax.", "start +a -a end "},
        {"abx.x.", "start +a -a +b -b end "},
        {"abCD----", "start +a -a +D -D +C -C +b -b end "},
        {"abc1--", "start +a -a end "},
        {"abc!", "start +a -a end "},
        {"-!", ""},
        // Two taps close one pop-up, and a pop-up that was removed while it closed takes no other with it.
        {"abxx..", "start +a -a +b "},
        {"abx-..", "start +a -a +b "},
        {"ax!b..", "start +a -a end start +b "},
        // Paused
        {"pab", ""},
        {"pabr--", "start +a -a +b -b end "},
        {"apb-r-", "start +a -a +b -b end "},
        {"ap-br-", "start +a -a end start +b -b end "},
        {"pa!r", ""},
        {"apb-!r", "start +a -a end "},
        {"apb-1r", "start +a -a end "},
        // Held back, as while coins fly to the balance
        {"ab((-))-", "start +a -a +b -b end "},
        {"a(-b)-", "start +a -a end start +b -b end "},
    };
    for (auto [steps, heard] : CASES) {
        EXPECT_EQ(play(steps), heard) << steps;
        play("r!");
    }
}

TEST_F(Queue, LetsAnAnswerEndTheSequence) {
    static constexpr rt::Note<> LOG_OUT{"logout"};
    struct LogOut : rt::Simple<> {
        void run() override { core().proxy<OverlayProxy>().closeAll(); }
    };
    core.bind<LogOut>(LOG_OUT);
    OverlayVO question = overlay("a");
    question->closeClickNotification = LOG_OUT;
    queue().addOverlay(question);
    EXPECT_EQ(play("xb."), "start +a -a end start +b ");
}

TEST_F(Queue, NeverShowsAPopUpThatLeavesAtOnce) {
    struct Outdated : BaseSlotsOverlayMediator {
        using BaseSlotsOverlayMediator::BaseSlotsOverlayMediator;
        void onRegister() override { core().proxy<OverlayProxy>().removeActiveOverlay(); }
    };
    queue().addOverlay(make<Outdated>("a", make<BareView>(*assets)));
    EXPECT_EQ(witness->take(), "start -a end ");
}

TEST_F(Queue, KeepsWhatOpensWhileTheLastOneLeaves) {
    struct Question : BaseSlotsOverlayMediator {
        using BaseSlotsOverlayMediator::BaseSlotsOverlayMediator;
        void onRemove() override {
            core().proxy<OverlayProxy>().closeAll();
            core().proxy<OverlayProxy>().addOverlay(next);
        }
        OverlayVO next;
    };
    auto question = make<Question>("a", make<BareView>(*assets));
    question->next = overlay("b");
    queue().addOverlay(question);
    EXPECT_EQ(play("--"), "start +a -a end start +b -b end ");
}

TEST_F(Queue, RefusesAPlaceBeyondItsEnd) {
    play("ab");
    queue().addOverlay(overlay("late"), 2);
    EXPECT_FALSE(queue().containsOverlay("late"));
    EXPECT_TRUE(queue().containsOverlay("a"));
    EXPECT_TRUE(queue().containsOverlay("b"));
}
