/*
 * Checks how a Core passes notifications to commands and mediators, and how proxies and services
 * live in it. Nearly everything here writes short marks into s_heard, so one string shows who ran
 * and in which order. Tests bind or add their parts, send a note, and let the world run when
 * timers are involved. The fixture empties the string before each test.
 */
#include "runtime/core/Core.hpp"

#include "kit/World.hpp"
#include "runtime/object/Log.hpp"

using namespace rt;

namespace {

std::string s_heard;

constexpr Note<int> RUN{"Test::RUN"};
constexpr Note<> PING{"Test::PING"}, GONE{"Test::GONE"};
constexpr Note<std::any> ANY{"Test::ANY"};

struct Now : Simple<int> {
    void run(int body) override { s_heard += "n" + std::to_string(body); }
};
// Completes twice to show that the second call does nothing. Whatever a macro starts next runs
// inside the first complete(), so its marks land between the brackets.
struct Late : Async<> {
    void run() override {
        loop().after(this, 50_ms, [this] {
            s_heard += "(";
            complete();
            complete();
            s_heard += ")";
        });
    }
};
struct AtOnce : Async<> {
    void run() override {
        s_heard += "i";
        complete();
    }
};
// Its timer ends without complete(), so a macro waits at this step for good.
struct Never : Async<> {
    void run() override {
        loop().after(this, 1_s, [] {});
    }
};
struct Throws : Simple<> {
    void run() override { fail(5, "broken step"); }
};
template <class Shape, class... Steps>
struct Flow : Shape {
    // The word template is needed because steps belongs to a base that depends on the parameter
    // Shape.
    void init() override { this->template steps<Steps...>(); }
};

struct Namer : Mediator {
    explicit Namer(std::string name) : Mediator(std::move(name)) { on(PING, &Namer::hear); }
    void hear() { s_heard += name(); }
    void onRemove() override { s_heard += "-" + name(); }
};

struct Base : Proxy {
    static constexpr std::string_view NAME = "Base";
    void onRegister() override { s_heard += "+"; }
    void onRemove() override { s_heard += "-"; }
};
// Inherits NAME, so it takes the same place in the core as Base.
struct Mobile : Base {};
struct Broken : Proxy {
    static constexpr std::string_view NAME = "Broken";
    void onRemove() override { fail(2, "broken proxy"); }
};

struct CoreTest : testing::Test {
    CoreTest() { s_heard.clear(); }
    kit::World world;
    Core& core = Core::get("test");
};

}  // namespace

// The string is not cleared between the two checks, so later begins with atOnce. A Macro starts
// Late and goes straight on, hence n1n1 at once. An AsyncMacro waits: in "n1(i)(n1)" the first
// Late starts AtOnce and the second Late the last Now. A Group starts all its steps together and
// is done when the last one is, so Now runs inside the second pair of brackets.
TEST_F(CoreTest, CommandShapes) {
    struct Case {
        const char* name;
        void (*bind)(Core&);
        const char* atOnce;
        const char* later;
    };
    const Case cases[] = {
        {"simple", [](Core& core) { core.bind<Now>(RUN); }, "n1", "n1"},
        {"macro", [](Core& core) { core.bind<Flow<Macro, Now, Late, Now>>(RUN); }, "n1n1", "n1n1()"},
        {"in turn", [](Core& core) { core.bind<Flow<AsyncMacro, Now, Late, AtOnce, Late, Now>>(RUN); }, "n1",
         "n1(i)(n1)"},
        {"group", [](Core& core) { core.bind<Flow<AsyncMacro, Flow<Group, Late, AtOnce, Late>, Now>>(RUN); },
         "i", "i()(n1)"},
    };
    for (const Case& shape : cases) {
        s_heard.clear();
        shape.bind(core);
        core.send(RUN, 1);
        EXPECT_EQ(s_heard, shape.atOnce) << shape.name;
        world.run(1_s);
        EXPECT_EQ(s_heard, shape.later) << shape.name;
    }
}

TEST_F(CoreTest, AStepThatThrowsEndsItsMacroAndOneThatNeverEndsHaltsIt) {
    core.bind<Flow<AsyncMacro, Throws, Now>>(RUN);
    EXPECT_THROW(core.send(RUN, 1), Error);
    // Here the step fails inside the timer of Late, not inside send. The error leaves through
    // complete(), so the closing bracket is not written, and it reaches the world instead of the
    // caller.
    core.bind<Flow<AsyncMacro, Late, Throws, Now>>(RUN);
    core.send(RUN, 1);
    world.expectError("broken step");
    world.run(1_s);
    EXPECT_EQ(s_heard, "(");

    s_heard.clear();
    core.bind<Flow<AsyncMacro, Now, Never, Now>>(RUN);
    core.send(RUN, 1);
    world.run(5_s);
    EXPECT_EQ(s_heard, "n1");

    // A group without steps is refused with an error when it is started.
    core.bind<Flow<Group>>(RUN);
    EXPECT_THROW(core.send(RUN, 1), Error);
}

// Constructing a Sentence binds PING to Say. The first PING therefore still says "cd " but the
// second says "end ". GONE keeps its own binding and builds a new Sentence from the same arguments
// each time, giving "ab " twice.
TEST_F(CoreTest, EachCommandGetsTheArgumentsOfItsBindingAnew) {
    struct Say : Simple<> {
        explicit Say(std::string word) : _word(std::move(word)) {}
        void run() override { s_heard += _word; }
        std::string _word;
    };
    struct Sentence : Macro {
        Sentence(std::string first, const std::string& last) : _first(std::move(first)) {
            Core::get("test").bind<Say>(PING, "end ");
            // The reference leads to an argument kept with the binding, which bind has just
            // replaced while this command was being built from it.
            _last = last;  // still valid, though its binding has been replaced
        }
        void init() override {
            step<Say>(_first);
            step<Say>(_last);
        }
        std::string _first, _last;
    };
    core.bind<Sentence>(GONE, "a", std::string("b "));
    core.bind<Sentence>(PING, "c", std::string("d "));
    for (const Note<>& note : {PING, PING, GONE, GONE}) core.send(note);
    EXPECT_EQ(s_heard, "cd end ab ab ");
}

// The frame signal would add an f with each frame of the 100 ms; one f shows that complete() ended
// the listening. A timer started after complete() still runs.
TEST_F(CoreTest, CompletingEndsWhatACommandListensTo) {
    struct Login : Async<> {
        void run() override {
            loop().sigFrame.add(this, [this] {
                s_heard += "f";
                complete();
                loop().after(this, 30_ms, [] { s_heard += "goes on"; });
            });
        }
    };
    core.bind<Login>(PING);
    core.send(PING);
    world.run(100_ms);
    EXPECT_EQ(s_heard, "fgoes on");
}

// During the first PING, b is removed before its turn and stays silent, and c is added too late to
// hear it. The second PING reaches a and c, in the order they were added.
TEST_F(CoreTest, MediatorsHearInOrderOfRegistrationAndMayLeaveAnyTime) {
    struct Remover : Mediator {
        Remover() : Mediator("remover") { on(PING, &Remover::hear); }
        void hear() {
            core().removeMediator("b");
            core().add(make<Namer>("c"));
            core().removeMediator(name());
        }
    };
    core.add(make<Namer>("a"));
    core.add(make<Remover>());
    core.add(make<Namer>("b"));
    core.add(make<Namer>("a"));  // refused: the name is taken
    core.send(PING);
    EXPECT_EQ(s_heard, "a-b");
    s_heard.clear();
    core.send(PING);
    core.send(GONE);
    EXPECT_EQ(s_heard, "ac");
}

TEST_F(CoreTest, AWrongBodySaysWhatWasExpected) {
    core.bind<Now>(RUN);
    try {
        // Built by hand, because a Note<int> would not let an empty body through.
        core.send(Notification(RUN.name, std::any()));
        FAIL();
    } catch (const Error& error) {
        EXPECT_STREQ(error.what(),
                     "Notification Test::RUN expected to have a body of type int but was of type null");
    }
}

// The body must not be wrapped into a second std::any, or the cast to int would find nothing.
TEST_F(CoreTest, ABodyOfSeveralKindsArrivesAsItWasSent) {
    struct Either : Simple<std::any> {
        void run(std::any body) override {
            if (auto* number = std::any_cast<int>(&body)) s_heard += std::to_string(*number);
            if (!body.has_value()) s_heard += "none";
        }
    };
    core.bind<Either>(ANY);
    core.send(ANY, std::any(7));
    core.send(ANY, {});
    EXPECT_EQ(s_heard, "7none");
}

// The old proxy is told to leave before the new one is registered, hence "+-+". Both types then
// find the same object.
TEST_F(CoreTest, ProxiesReplaceEachOtherUnderTheirNameAndLeaveWithTheCore) {
    core.add(make<Base>());
    core.add(make<Mobile>());
    EXPECT_EQ(s_heard, "+-+");
    EXPECT_TRUE(core.find<Mobile>());
    EXPECT_EQ(&core.proxy<Base>(), core.find<Mobile>());
    core.add(make<Namer>("m"));
    core.bind<Never>(PING);
    core.send(PING);
    Core::remove("test");
    EXPECT_FALSE(Core::has("test"));
    EXPECT_EQ(s_heard, "+-+m-m-") << "commands, then mediators, then proxies";
    // Runs past the one second of Never, whose timer was still open when its core was removed.
    world.run(2_s);
}

TEST_F(CoreTest, AFaultOfOneThatLeavesKeepsNobodyElse) {
    struct BrokenNamer : Namer {
        using Namer::Namer;
        void onRemove() override { fail(1, "broken mediator"); }
    };
    for (const char* fault : {"broken mediator", "broken proxy"}) world.expectError(fault);
    // Held here so that it can still be asked after the core is gone: it counts as closed even
    // though its onRemove threw.
    auto broken = make<BrokenNamer>("m");
    core.add(make<Base>());
    core.add(make<Broken>());
    core.add(make<Namer>("n"));
    core.add(broken);
    Core::remove("test");
    EXPECT_EQ(s_heard, "+-n-") << "the others were told";
    EXPECT_TRUE(broken->closed());
    EXPECT_FALSE(Core::has("test")) << "the next one of that name starts anew";
}

// The variable in Load::run is gone long before the 200 ms are over. Lives::whileWaiting keeps the
// loader as long as its timer is open, and the command stays to hear the signal.
TEST_F(CoreTest, AServiceInALocalVariableStillAnswers) {
    struct Loader : Object {
        virtual void load() = 0;
        Signal<int> sigLoaded;
        Signal<> sigFailed;
        Loader() : Object(Lives::whileWaiting) {}
    };
    struct SlowLoader : Loader {
        void load() override {
            loop().after(this, 200_ms, [this] { sigLoaded.dispatch(42); });
        }
    };
    struct Load : Simple<> {
        void run() override {
            auto loader = core().service<Loader>();
            loader->sigLoaded.once(this, [](int value) { s_heard += std::to_string(value); });
            loader->sigFailed.once(this, [] { s_heard += "failed"; });
            loader->load();
        }
    };
    core.provide<Loader, SlowLoader>();
    core.bind<Load>(PING);
    core.send(PING);
    world.run(1_s);
    EXPECT_EQ(s_heard, "42") << "and neither the service nor the command is left over";
}

// PING had a listener once, which is enough to keep it out of the log. GONE is sent twice but
// reported once, and the allowed prefix silences Optional::NEWS.
TEST_F(CoreTest, SaysOnceThatNobodyEverListened) {
    setLogTarget([](Level, std::string_view, std::string_view text) { s_heard += text; });
    core.add(make<Namer>("a"));
    core.removeMediator("a");
    core.allowUnheard({"Optional::"});
    s_heard.clear();
    for (int i = 0; i < 2; ++i) {
        core.send(PING);
        core.send(GONE);
        core.send(Note<>{"Optional::NEWS"});
    }
    setLogTarget(nullptr);
    EXPECT_EQ(s_heard, "Nobody has ever listened to Test::GONE");
}
