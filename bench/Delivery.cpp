// Measures notifications and signals, compared with as many plain virtual calls.
#include "Compare.hpp"
#include "runtime/core/Core.hpp"
#include "runtime/loop/Loop.hpp"

using namespace rt;

namespace {

// Each receiver adds to this sum, which gives the calls an effect that the compiler has to keep.
double s_sum = 0;

struct Listener : Object {
    virtual void hear(double value) { s_sum += value; }
};

constexpr Note<double> BALANCE{"NotesBalance::UPDATE_BALANCE"};

struct Update : Simple<double> {
    void run(double value) override { s_sum += value; }
};
struct Show : Mediator {
    explicit Show(std::string name) : Mediator(std::move(name)) { on(BALANCE, &Show::show); }
    void show(double value) { s_sum += value; }
};
struct Sender : Object {
    Signal<double> sigNews;
};

// `listeners` must hold at least COUNT entries, as nothing checks it.
template <int COUNT>
void callAll(const std::vector<Ref<Listener>>& listeners) {
    for (int i = 0; i < COUNT; ++i) listeners[i]->hear(1);
}

}  // namespace

int main() {
    Loop loop(Loop::Clock::byHand);
    Core& core = Core::get("bench");
    // One notification reaches four receivers, this command and the three mediators below. That is
    // why it is compared with four calls.
    core.bind<Update>(BALANCE);
    for (const char* name : {"a", "b", "c"}) core.add(make<Show>(name));
    auto sender = make<Sender>();
    std::vector<Ref<Listener>> listeners;
    for (int i = 0; i < 4; ++i) listeners.push_back(make<Listener>());
    // The signal gets only the first three listeners, matching callAll<3>(). The fourth serves the
    // comparison with the notification.
    for (int i = 0; i < 3; ++i) sender->sigNews.add(listeners[i].get(), &Listener::hear);

    bench::compare(
        "notification vs call",
        [&] {
            core.send(BALANCE, 1);
            Object::freeClosed();
        },
        [&] { callAll<4>(listeners); }, 20000);
    bench::compare(
        "signal vs call", [&] { sender->sigNews.dispatch(1); }, [&] { callAll<3>(listeners); }, 20000);
    Core::remove("bench");
}
