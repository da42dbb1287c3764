/*
 * Drives a LocalServer through its port with raw HTTP text and pins down its limits on size and
 * time, its fairness to many visitors and its end. A test starts the server on port 0, asks it for
 * the port it got, and lets visitors speak and hear there. The handler receives a request and a
 * Reply, which it may call at once or hand on to be called later. What a handler captures by
 * reference is declared before the server, so that it outlives it.
 */
#include "runtime/net/LocalServer.hpp"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <future>
#include <mutex>
#include <thread>

#include "kit/FreshFolders.hpp"
#include "kit/Visitor.hpp"
#include "runtime/file/File.hpp"

using namespace rt;
using kit::Visitor;

namespace {

void repeat(LocalServer::Request request, const LocalServer::Reply& reply) {
    // The name is looked up in lower case although a visitor sends X-NAME, so the first test also
    // shows that the case of header names does not matter.
    const std::string head = request.method + " " + request.address + " " + request.headers["x-name"] + " ";
    request.body.insert(request.body.begin(), head.begin(), head.end());
    reply({.body = std::move(request.body)});
}

// Lets this process open so many more files. The visitors and the server share them.
class OpenFiles {
public:
    explicit OpenFiles(int more) {
        getrlimit(RLIMIT_NOFILE, &_usual);
        // dup takes the lowest free number, and the limit is one above the highest number allowed.
        // With 5 free next and 420 more, the limit becomes 425, and the numbers 5 to 424 can be
        // given out.
        const int next = dup(STDOUT_FILENO);
        close(next);
        const rlimit changed{rlim_t(next + more), _usual.rlim_max};
        EXPECT_EQ(setrlimit(RLIMIT_NOFILE, &changed), 0);
    }
    ~OpenFiles() { setrlimit(RLIMIT_NOFILE, &_usual); }
    OpenFiles(const OpenFiles&) = delete;

private:
    rlimit _usual;
};

using Visitors = std::vector<std::unique_ptr<Visitor>>;

}  // namespace

TEST(LocalServer, AnswersOnlyWhatItCanHold) {
    LocalServer server(1000, 600_s);  // so it does not hang up because time is over
    ASSERT_TRUE(server.start(0, repeat));
    // The last request is refused for the length it announces, 1001 against the limit of 1000,
    // since no byte of its body is sent.
    for (const auto& [request, status, body] :
         {std::tuple{"POST /a?b=c HTTP/1.1\r\nX-NAME: ada\r\nContent-Length: 4\r\n\r\nbody", "200",
                     "POST /a?b=c ada body"},
          {"POST / HTTP/1.1\r\nContent-Encoding: gzip\r\nContent-Length: 4\r\n\r\nbody", "415", ""},
          {"POST / HTTP/1.1\r\nContent-Length: 1001\r\n\r\n", "413", ""}}) {
        Visitor visitor(server.port());
        visitor.say(request);
        const std::string answer = visitor.hear();
        EXPECT_EQ(answer.substr(9, 3), status) << request;
        EXPECT_EQ(answer.substr(answer.find("\r\n\r\n") + 4), body) << request;
    }
    Visitor wordy(server.port());
    wordy.say("POST / HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n1;" + std::string(1'000'000, 'a'));
    EXPECT_EQ(wordy.hear(), "") << "a line without an end";
}

TEST(LocalServer, CutsOffWhoSendsByteByByte) {
    LocalServer server(0, 200_ms);
    ASSERT_TRUE(server.start(0, repeat));
    Visitor slow(server.port());
    slow.say("GET / HTTP/1.1\r\nX-Name: ");
    const auto begin = std::chrono::steady_clock::now();
    // A byte every 20 ms would keep a limit on silence from running out, so only a limit on the
    // whole request can end this. The 5 seconds stop the loop if the server never hangs up.
    while (slow.say("a") && std::chrono::steady_clock::now() - begin < 5_s)
        std::this_thread::sleep_for(20_ms);
    EXPECT_FALSE(slow.say("a"));
}

TEST(LocalServer, SendsALargeFileWithoutKeepingOthersWaiting) {
    const std::size_t size = 30'000'000;  // more than waits between two sockets
    kit::FreshFolders files;
    const Path file = files.root / "package";
    ASSERT_FALSE(file::write(file, Bytes(size, 'x')));
    LocalServer server;
    ASSERT_TRUE(server.start(0, [file](LocalServer::Request request, const LocalServer::Reply& reply) {
        if (request.address == "/package") return reply({.file = file});
        reply({.status = 404});
    }));
    Visitor busy(server.port());
    // This visitor hears nothing until the last line, so the server is stuck in the middle of the
    // file while ten others ask.
    busy.say("GET /package HTTP/1.1\r\n\r\n");
    for (int i = 0; i < 10; ++i) EXPECT_TRUE(Visitor(server.port()).ask("/").starts_with("HTTP/1.1 404"));
    EXPECT_GT(busy.hear().size(), size);
}

TEST(LocalServer, HangsUpWhenItEndsBeforeTheAnswer) {
    std::promise<LocalServer::Reply> asked;
    auto server = std::make_unique<LocalServer>();
    ASSERT_TRUE(server->start(0, [&](auto&&, auto&& reply) { asked.set_value(reply); }));
    Visitor visitor(server->port());
    visitor.say("GET / HTTP/1.1\r\n\r\n");
    // Waits until the handler has been called. The copy of the reply outlives the server and is
    // called once more after its end, which must do no harm.
    const LocalServer::Reply reply = asked.get_future().get();
    server = nullptr;
    EXPECT_EQ(visitor.hear(), "");
    reply({});
}

// The answers take a while, so many visitors wait at the same time. With too few files, some of them wait outside, and who
// is slow to ask on a busy machine may lose the place.
TEST(LocalServer, AnswersAllWhoAskAtOnce) {
    constexpr int VISITORS = 200;
    // A visitor takes two files, its own socket and the server's end of it. 420 files are enough
    // for all 200 visitors; with 250, about 50 remain for the server, so visitors have to take
    // turns.
    for (const auto& [files, least] :
         {std::pair{2 * VISITORS + 20, VISITORS}, {VISITORS + 50, VISITORS / 2}}) {
        const OpenFiles limit(files);
        std::mutex mutex;
        std::vector<LocalServer::Reply> asked;
        LocalServer server;
        ASSERT_TRUE(server.start(0, [&](auto&&, auto&& reply) {
            const std::lock_guard lock(mutex);
            asked.push_back(reply);
        }));
        // Declared after the server and the list of replies, so it is stopped and joined before
        // either of them goes.
        const std::jthread answering([&](const std::stop_token& end) {
            while (!end.stop_requested()) {
                std::this_thread::sleep_for(100_ms);
                const std::lock_guard lock(mutex);
                for (const auto& reply : std::exchange(asked, {})) reply({.body = {'x'}});
            }
        });
        Visitors visitors;
        for (int i = 0; i < VISITORS; ++i) {
            visitors.push_back(std::make_unique<Visitor>(server.port()));
            visitors.back()->say("GET / HTTP/1.1\r\n\r\n");
        }
        int answered = 0;
        for (const auto& visitor : visitors) answered += visitor->hear().ends_with("x");
        EXPECT_GE(answered, least) << files;
    }
}

TEST(LocalServer, SilentVisitorsHoldUpNobody) {
    LocalServer server;
    ASSERT_TRUE(server.start(0, repeat));
    Visitors silent;  // more than the server has places for
    for (int i = 0; i < 600; ++i) silent.push_back(std::make_unique<Visitor>(server.port()));
    const auto begin = std::chrono::steady_clock::now();
    for (int i = 0; i < 10; ++i) EXPECT_TRUE(Visitor(server.port()).ask("/").starts_with("HTTP/1.1 200"));
    EXPECT_LT(std::chrono::steady_clock::now() - begin, 2_s);
}
