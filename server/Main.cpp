#include <algorithm>
#include <charconv>
#include <csignal>
#include <cstdio>
#include <filesystem>

#include "common/utils/Text.hpp"
#include "runtime/loop/Loop.hpp"
#include "server/OperatorServer.hpp"
#include "server/Rules.hpp"

static constexpr const char* HELP = R"(The operator's servers for a developer's own machine.
--port N         listens on this port; the default is 8090
--seed N         repeats the random results of an earlier run with this seed
--state FILE     keeps the players in this database; a new one takes over the players.json beside it
--static FOLDER  hosts the files of this folder
--speed N        sends these files with N kilobytes a second
--later HOURS    sets the server's clock forward by so many hours
--debug          lets players choose what a spin shows, opens all machines, and adds one that is a web page
--measure SLOT   only plays a million spins of this machine, and tells what they return
)";

using namespace kelo::server;

namespace {

struct Order {
    Operator::Options options;
    std::uint16_t port = 8090;
    std::string measured = {};
    double hoursLater = 0;
};

rt::Path absolute(const std::string& path) {
    return rt::Path(std::filesystem::absolute(path).lexically_normal().string());
}

template <class T>
bool readNumber(const std::string& text, T& number) {  // false: the text is no such number
    const char* end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, number);
    return rest == end && error == std::errc();
}

bool take(Order& order, const std::string& name, const std::string& value) {
    if (name == "--port") return readNumber(value, order.port);
    if (name == "--seed") return readNumber(value, order.options.seed);
    if (name == "--speed") return readNumber(value + "000", order.options.bytesPerSecond);
    if (name == "--later") return readNumber(value, order.hoursLater);
    if (name == "--state")
        order.options.state = absolute(value);
    else if (name == "--static")
        order.options.files = absolute(value);
    else if (name == "--measure")
        order.measured = value;
    else
        return false;
    return true;
}

// Tells what a machine of the lobby lacks, and which game the lobby doesn't show. CMakeLists.txt defines HOSTED, the
// machines that have a game.
void checkMachines(const rt::Path& files) {
    const auto tell = [](const std::string& text) { std::fprintf(stderr, "%s\n", text.c_str()); };
    const auto hosted = kelo::StringTools::split(HOSTED, ' ');
    for (const Machine& machine : MACHINES) {
        const std::string id(machine.id);
        if (machine.level != COMING_SOON && std::ranges::find(hosted, id) == hosted.end())
            tell("server/SampleData.cpp: no game in assets/slots is for the machine " + id);
        if (!std::filesystem::exists((files / "icons" / (id + "_50.png")).text()))
            tell("assets/textures.tsv: the machine " + id + " has no tile icons/" + id + "_50");
    }
    for (const std::string& id : hosted)
        if (!machineOf(id))
            tell("server/SampleData.cpp: MACHINES has no row for " + id +
                 ", which has a game in assets/slots. So the lobby doesn't show it.");
}

int tellReturns(const std::string& slot) {
    constexpr int SPINS = 1'000'000;
    if (!machineOf(slot)) rt::fail(0, "server/SampleData.cpp: MACHINES has no row for " + slot);
    const Returns returns = measure(rulesOf(slot), SPINS);
    std::printf(
        "%s returns %.1f %% of the bets: %.1f %% by paid spins and %.1f %% by free ones.\n"
        "%.1f %% of the paid spins win, and %.1f %% start free spins.\n",
        slot.c_str(), 100 * (returns.paid + returns.free), 100 * returns.paid, 100 * returns.free,
        100 * returns.wins, 100 * returns.rounds);
    return 0;
}

volatile std::sig_atomic_t s_isOver = false;

int run(const Order& order) {
    rt::Loop loop;
    loop.setFrameRate(1);  // it draws nothing
    OperatorServer server(order.options);
    if (!server.start(order.port)) {
        std::fprintf(stderr, "Port %d is taken.\n", order.port);
        return 1;
    }
    server.rules->setClock([&] { return rt::wallMs() + order.hoursLater * 3600_s; });
    checkMachines(order.options.files);
    // Closing the database puts all players into its one file. A signal handler can't do that, so it only sets a flag,
    // which the loop checks. If a game hangs, a second signal ends the server.
    for (const int signal : {SIGTERM, SIGINT})
        std::signal(signal, [](int signal) {
            s_isOver = true;
            std::signal(signal, rt::endWithTrace);
        });
    loop.every(server.rules.get(), 100_ms, [&loop] {
        if (s_isOver) loop.quit();
    });
    std::printf("The operator's server listens on port %d.\n", server.port());
    std::fflush(stdout);
    loop.run();
    return 0;
}

}  // namespace

int main(int count, char** arguments) {
    rt::traceCrashes();
    Order order;
    order.options.seed = std::random_device()();
    for (int i = 1; i < count; ++i) {
        const std::string name = arguments[i];
        if (name == "--debug")
            order.options.isDebug = true;
        else if (i + 1 == count || !take(order, name, arguments[++i])) {
            std::fputs(HELP, stderr);
            return 2;
        }
    }
    const bool isServer = order.measured.empty();
    try {
        return isServer ? run(order) : tellReturns(order.measured);
    } catch (const rt::Error& error) {
        std::fprintf(stderr, "%s%s\n", isServer ? "The operator's server cannot start: " : "", error.what());
        return 1;
    }
}
