/*
 * Records which listeners a Signal or an Events object calls, and in what order, also when they
 * change the list, dispatch again, throw or close in the middle of a dispatch. The listeners
 * append their names to one string of the fixture, which is declared before them because they keep
 * a reference to it. The fixture's dispatch clears that string first, so listeners that dispatch
 * again use the signal directly.
 */
#include "runtime/signal/Signal.hpp"

#include "kit/World.hpp"
#include "runtime/signal/Events.hpp"

using namespace rt;

namespace {

struct Listener : Object {
    Listener(std::string name, std::string& heard) : name(std::move(name)), heard(heard) {}
    void hear(int) { heard += name; }
    void hearToo() { heard += name + "'"; }
    void handle(Event& event) {
        heard += name;
        if (name == "stop") event.stop();
        if (name == "prevent") event.preventDefault();
    }
    std::string name;
    std::string& heard;
};

struct Sender : Object {
    Signal<int> sigNews;
    Events events;
};

// Three listeners of one sender. `heard` has the names of those that were called, in their order.
struct SignalTest : testing::Test {
    Ref<Listener> listener(std::string name) { return make<Listener>(std::move(name), heard); }
    std::string dispatch() {
        heard.clear();
        sender->sigNews.dispatch(1);
        return heard;
    }

    kit::World world;
    std::string heard;
    Ref<Sender> sender = make<Sender>();
    Ref<Listener> a = listener("a"), b = listener("b"), c = listener("c");
};

}  // namespace

TEST_F(SignalTest, CallsInOrderOfAddingAndEachFunctionOnce) {
    sender->sigNews.add(a.get(), &Listener::hear);
    sender->sigNews.add(b.get(), &Listener::hear);
    // Adding the same function again neither doubles the call nor moves it behind b. hearToo is
    // another function and counts separately.
    sender->sigNews.add(a.get(), &Listener::hear);
    sender->sigNews.add(a.get(), &Listener::hearToo);
    EXPECT_EQ(dispatch(), "aba'");
    sender->sigNews.remove(a.get(), &Listener::hear);
    EXPECT_EQ(dispatch(), "ba'");
}

TEST_F(SignalTest, ChangesDuringADispatch) {
    sender->sigNews.add(a.get(), [&] {
        heard += "x";
        sender->sigNews.add(c.get(), &Listener::hear);
        sender->sigNews.remove(b.get(), &Listener::hear);
    });
    sender->sigNews.add(b.get(), &Listener::hear);
    EXPECT_EQ(dispatch(), "x") << "one added waits for the next dispatch, one removed is silent at once";
    EXPECT_EQ(dispatch(), "xc");
}

TEST_F(SignalTest, ADispatchInsideAnotherRunsAtOnce) {
    int depth = 0;
    // The third call returns at once, so the innermost dispatch adds only b's "b". Then the second
    // closes its bracket and reaches b, and so does the first: "((b)b)b".
    sender->sigNews.add(a.get(), [&] {
        if (++depth > 2) return;
        heard += "(";
        sender->sigNews.dispatch(1);
        heard += ")";
    });
    sender->sigNews.add(b.get(), &Listener::hear);
    EXPECT_EQ(dispatch(), "((b)b)b");
}

TEST_F(SignalTest, OnceMeansOnceAlsoWhenItDispatchesAgainOrThrows) {
    // The listener must be gone before it is called, or the inner dispatch would call it again.
    // That one reaches b, which gives "1b"; the error then keeps the outer one from reaching b.
    sender->sigNews.once(a.get(), [&] {
        heard += "1";
        sender->sigNews.dispatch(1);
        fail(7, "broken listener");
    });
    sender->sigNews.add(b.get(), &Listener::hear);
    EXPECT_THROW(dispatch(), Error);
    EXPECT_EQ(heard, "1b") << "the error ends the outer dispatch";
    EXPECT_EQ(dispatch(), "b");
}

TEST_F(SignalTest, AOneShotListenerMayAskForTheNextNewsInItsOwnCall) {
    struct Reader : Object {
        explicit Reader(Sender& sender) : sender(sender) { wait(); }
        // Adding itself again from inside read works only if the finished entry no longer counts
        // as the same function. It does so after the first and second news, so two of the five
        // dispatches pass unheard.
        void wait() { sender.sigNews.once(this, &Reader::read); }
        void read() {
            if (++news < 3) wait();
        }
        Sender& sender;
        int news = 0;
    };
    auto reader = make<Reader>(*sender);
    for (int i = 0; i < 5; ++i) dispatch();
    EXPECT_EQ(reader->news, 3);
}

TEST_F(SignalTest, WhoClosesIsSilentAndMayBeTheSenderItself) {
    sender->sigNews.add(a.get(), [&, text = std::string(100, 'z')] {
        b = nullptr;
        sender = nullptr;
        heard += text[50];  // the closure outlives its own removal
    });
    sender->sigNews.add(b.get(), &Listener::hear);
    sender->sigNews.add(c.get(), &Listener::hear);
    // Taken before the dispatch, because the listener empties the sender reference while it runs.
    Signal<int>& news = sender->sigNews;
    news.dispatch(1);
    EXPECT_EQ(heard, "zc") << "the dispatch that ended its sender still reaches the others";
}

TEST_F(SignalTest, ACallbackEndsWithItsOwner) {
    Callback<int> callback(a.get(), &Listener::hear);
    callback(1);
    // From here on the callback has no owner, and calling it does nothing.
    a = nullptr;
    callback(1);
    EXPECT_EQ(heard, "a");
}

TEST_F(SignalTest, EventsFollowPrioritiesAndCanBeStoppedOrPrevented) {
    auto stop = listener("stop"), prevent = listener("prevent");
    sender->events.add("plain", a.get(), &Listener::handle);
    // b and c share priority 5 and keep their order of adding, a has the default between 5 and -1,
    // and prevent comes last. Preventing makes dispatch return false; stopping alone leaves it
    // true.
    sender->events.add("plain", b.get(), &Listener::handle, 5);
    sender->events.add("plain", c.get(), &Listener::handle, 5);
    sender->events.add("plain", prevent.get(), &Listener::handle, -1);
    sender->events.add("stopped", stop.get(), &Listener::handle, 2147483647);
    sender->events.add("stopped", a.get(), &Listener::handle, 2147483647);

    EXPECT_FALSE(sender->events.dispatch(*make<Event>("plain")));
    EXPECT_EQ(heard, "bcaprevent");
    heard.clear();
    EXPECT_TRUE(sender->events.dispatch(*make<Event>("stopped")));
    EXPECT_EQ(heard, "stop") << "listeners of equal priority are skipped too";
}
