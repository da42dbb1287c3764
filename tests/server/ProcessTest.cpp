/*
 * Runs the server as a child process, plays against it over HTTP, ends it by signals and looks at
 * what is left in its state file. A pipe tells the tests the port, and a loop in the test's own
 * process drives the requests. In the crash test the players share one Party, whose countdown of
 * answers decides when the server is killed; afterwards they play on with a new server and compare
 * their points.
 */
#include <sys/wait.h>

#include <csignal>
#include <filesystem>

#include "Client.hpp"
#include "Crowd.hpp"
#include "desktop/Desktop.hpp"
#include "kit/FreshFolders.hpp"
#include "runtime/file/File.hpp"
#include "runtime/net/Http.hpp"
#include "runtime/net/Network.hpp"

using namespace kelo;
using namespace kelo::server;

namespace {

// Runs the server as a process of its own.
class Program {
public:
    explicit Program(const rt::Path& file) {
        int ends[2];
        EXPECT_EQ(pipe(ends), 0);
        _process = fork();
        // Port 0 lets the system choose a free one, which the child tells through its standard
        // output. execl() returns just when it failed, and _Exit() then keeps the copied test from
        // running on in the child.
        if (_process == 0) {
            dup2(ends[1], STDOUT_FILENO);
            execl(name().c_str(), name().c_str(), "--port", "0", "--state", file.c_str(), nullptr);
            std::_Exit(1);
        }
        // If this end stayed open, the read below would wait for ever when the child dies without
        // a word. The line it reads also tells that the server is listening.
        close(ends[1]);
        const rt::file::Handle told(fdopen(ends[0], "r"));
        EXPECT_EQ(std::fscanf(told.get(), "The operator's server listens on port %d.", &port), 1);
    }
    ~Program() { end(SIGKILL); }
    Program(const Program&) = delete;

    static const std::string& name() {
        static const std::string name = besideProgram("operator-server").text();
        return name;
    }

    // Gives the exit status. With WNOHANG it doesn't wait, but sends the signal again and again.
    int end(int signal, int patience = 0) {
        int status = 0;
        while (_process) {
            kill(_process, signal);
            // With WNOHANG waitpid() gives 0 while the child still runs, so the loop signals
            // again. Once the child is reaped, _process is 0, and the destructor has nothing left
            // to kill.
            if (waitpid(_process, &status, patience)) _process = 0;
        }
        return status;
    }

    int port = 0;

private:
    pid_t _process;
};

Ref<rt::http::Load> send(int port, const char* operation, const Value& asked, std::string callId = "") {
    return rt::http::load({.address = "http://localhost:" + std::to_string(port) + "/Slots/amf",
                           .method = rt::http::Method::post,
                           .headers = {{"X-Call-Id", std::move(callId)}},
                           .body = rt::amf::writeCall(operation, asked)});
}

// Several players of one server, which is killed after `spinsLeft` more answers.
struct Party {
    std::optional<Program> server;
    int spinsLeft = 0, playing = 0;
};

// A player who spins again and again. If a spin was not answered, the next call of spin() sends it again with the
// same id.
class Spinner : public rt::Object {
public:
    explicit Spinner(Party& party) : _party(party) {}

    void signIn(const std::string& device) {
        ++_party.playing;
        auto asked = rt::make<AndroidDiscoveryRequest>();
        asked->PlatformProfileId = device;
        auto load = send(_party.server->port, "DiscoverGuestAndroidGoogle", asked);
        load->sigComplete.once(this, [this](rt::http::Load& load) {
            _session = rt::amf::readMessage(load.body()).body[0].as<DiscoverResult>()->Session;
            spin();
        });
    }
    void spin() {
        auto asked = gameEvent(_session, _freeSpins ? "FreeSpin" : "Spin");
        // _answered grows with an answer and not with an attempt, so a repeated spin carries the
        // same id.
        auto load = send(_party.server->port, "MetadataGameEvent", asked, std::to_string(_answered));
        load->sigFailed.once(this, [this] { rest(); });
        load->sigComplete.once(this, [this](rt::http::Load& load) {
            auto answer = rt::amf::readMessage(load.body()).body[0].as<SpinEventResult>();
            // _freeSpins still describes the spin just answered, so this must come before it is
            // updated. A paid spin is due 40, a free one nothing.
            if (!_freeSpins) xpDue += 40;
            xp = answer->NewXp;
            _freeSpins = answer->FreeSpinsRemaining;
            ++_answered;
            // At 0 the server is killed, and the open calls of the others fail and let them rest.
            // With the second server the count starts at 0 and goes on to -1, -2 and so on, so
            // that server stays, and the players stop after one answer.
            if (--_party.spinsLeft == 0) _party.server.reset();
            _party.spinsLeft > 0 ? spin() : rest();
        });
    }

    double xp = 0, xpDue = 0;

private:
    void rest() {
        if (--_party.playing == 0) rt::loop().quit();
    }

    Party& _party;
    Ref<SessionVO> _session;
    unsigned _answered = 0, _freeSpins = 0;
};

std::string outputOf(const std::string& arguments) {  // the output of a server that fails to start
    const std::string command = Program::name() + " " + arguments + " 2>&1";
    std::FILE* program = popen(command.c_str(), "r");
    char output[500] = "";
    EXPECT_GT(std::fread(output, 1, sizeof output - 1, program), 0u);
    EXPECT_EQ(pclose(program), W_EXITCODE(1, 0)) << "it was ended by somebody else";
    return output;
}

struct ProcessTest : testing::Test {
    kit::FreshFolders files;
    const rt::Path file = files.root / "players.db";
};

}  // namespace

TEST_F(ProcessTest, LosesNothingThatWasAnsweredWhenItIsKilled) {
    {
        auto first = rt::make<Operator>(Operator::Options{.state = file});
        Client(*first).signIn();
    }
    rt::Object::freeClosed();
    addCrowd(file, 20'000);

    rt::Loop loop;
    rt::http::Network network{loop};
    Party party{.spinsLeft = 300};
    party.server.emplace(file);
    std::vector<Ref<Spinner>> players;
    for (int i = 1; i <= 6; ++i) {
        players.push_back(rt::make<Spinner>(party));
        players.back()->signIn("crowd-" + std::to_string(1999 * i));
    }
    loop.run();
    EXPECT_FALSE(party.server);

    party.server.emplace(file);
    for (const auto& player : players) {
        ++party.playing;
        player->spin();
    }
    loop.run();
    // A spin that was booked but not answered before the kill must not earn twice when it is sent
    // again, nor may an answered one be missing.
    for (const auto& player : players) EXPECT_EQ(player->xp, player->xpDue);
}

TEST_F(ProcessTest, LeavesAllPlayersInOneFileWhenItIsAskedToEnd) {
    struct Listener : rt::Object {};
    rt::Loop loop;
    rt::http::Network network{loop};
    const auto listener = rt::make<Listener>();
    for (const int signal : {SIGTERM, SIGINT}) {
        Program server(file);
        auto asked = rt::make<AndroidDiscoveryRequest>();
        // The signal's number serves as the device, so the two turns add different players, and
        // the count of 2 at the end shows that the first was kept.
        asked->PlatformProfileId = std::to_string(signal);
        send(server.port, "DiscoverGuestAndroidGoogle", asked)->sigComplete.once(listener.get(), [&] {
            loop.quit();
        });
        loop.run();
        EXPECT_EQ(server.end(signal), 0);
        EXPECT_FALSE(rt::file::exists(file.neighbour("-wal")));
    }
    EXPECT_EQ(rt::make<Operator>(Operator::Options{.state = file})->state.players.count(), 2);
}

// The second signal comes before the server has noticed the first one, as if a game never returned.
TEST_F(ProcessTest, EndsAtASecondSignalAlthoughAGameHangs) {
    // The status of a process killed by a signal holds the signal's number, while an orderly exit
    // would give 0.
    EXPECT_EQ(Program(file).end(SIGTERM, WNOHANG), SIGTERM);
}

TEST_F(ProcessTest, SharesNeitherItsPlayersNorItsPort) {
    Program server(file);
    EXPECT_NE(outputOf("--port 0 --state " + file.text()).find("players.db is in use by another server"),
              std::string::npos);
    // A state file of its own leaves the port as the reason to fail, just as port 0 above left the
    // file.
    const rt::Path other = files.root / "others.db";
    const std::string port = std::to_string(server.port);
    EXPECT_EQ(outputOf("--port " + port + " --state " + other.text()), "Port " + port + " is taken.\n");
    EXPECT_FALSE(rt::file::exists(other)) << "touched without the port";
}
