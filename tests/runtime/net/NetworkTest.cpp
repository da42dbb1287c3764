/*
 * Loads pages from small servers on the loopback address and checks what the client sends,
 * receives and reports. WireServer answers on threads of its own, while the loads' signals reach
 * the test on its own thread, inside the loop that turnUntil runs. So a test starts a load, adds
 * its listeners and then turns the loop until a flag or a count lets it go on. A Gate holds server
 * threads back to keep loads in flight; it must be opened before the server ends, because the
 * server's destructor waits for these threads.
 */
#include "runtime/net/Network.hpp"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <condition_variable>
#include <list>
#include <mutex>
#include <thread>

using namespace rt;
using http::Request;

namespace {

// Hands each request, as it came over the wire, to a function and sends back its answer, byte for byte.
class WireServer {
public:
    using Answer = std::function<std::string(const std::string& request)>;

    // Port 0 lets the system choose a free port, which getsockname reads back. The socket listens
    // before the thread starts, so a client that connects early waits in the queue instead of
    // being refused.
    explicit WireServer(Answer answer) : _answer(std::move(answer)) {
        sockaddr_in any{
            .sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
        socklen_t size = sizeof any;
        bind(_socket, reinterpret_cast<sockaddr*>(&any), size);
        listen(_socket, 64);
        getsockname(_socket, reinterpret_cast<sockaddr*>(&any), &size);
        _port = ntohs(any.sin_port);
        _acceptor = std::thread([this] {
            for (int client; (client = accept(_socket, nullptr, nullptr)) >= 0;)
                _clients.emplace_back([this, client] { serve(client); });
        });
    }
    // Shutting the socket down makes the blocked accept fail, which ends the acceptor. Only then
    // does _clients stop growing, so it can be joined without a lock. The socket is closed last,
    // when no thread uses its number any more.
    ~WireServer() {
        shutdown(_socket, SHUT_RDWR);
        _acceptor.join();
        for (auto& client : _clients) client.join();
        close(_socket);
    }

    std::string address(const std::string& path) const {
        return "http://127.0.0.1:" + std::to_string(_port) + path;
    }

private:
    void serve(int client) {
        std::string request;
        char buffer[4096];
        while (!complete(request)) {
            ssize_t count = recv(client, buffer, sizeof buffer, 0);
            if (count <= 0) break;
            request.append(buffer, std::size_t(count));
        }
        std::string answer = _answer(request);
        for (std::size_t sent = 0; sent < answer.size();) {
            // MSG_NOSIGNAL turns writing to a client that has gone into a plain error; otherwise
            // SIGPIPE would end the whole test process.
            ssize_t count = ::send(client, answer.data() + sent, answer.size() - sent, MSG_NOSIGNAL);
            if (count <= 0) break;
            sent += std::size_t(count);
        }
        close(client);
    }
    // A request is whole when its head has ended and as many bytes followed as Content-Length
    // says. Without that header, find gives npos, which is greater than head, so the end of the
    // head is enough. For "POST / HTTP/1.1" with only "Content-Length: 4", head is 34, and 34 + 4
    // + 4 = 42 bytes are needed.
    static bool complete(const std::string& request) {
        std::size_t head = request.find("\r\n\r\n"), length = request.find("Content-Length: ");
        if (head == request.npos) return false;
        return length > head || request.size() >= head + 4 + std::stoul(request.substr(length + 16));
    }

    Answer _answer;
    int _socket = socket(AF_INET, SOCK_STREAM, 0);
    int _port = 0;
    std::thread _acceptor;
    std::list<std::thread> _clients;
};

// Extra headers must each bring their own \r\n, because the blank line follows them directly.
// Connection: close fits serve, which takes one request per connection.
std::string page(const std::string& body, const std::string& headers = "",
                 const std::string& status = "200 OK") {
    return "HTTP/1.1 " + status + "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) +
           "\r\n" + headers + "\r\n" + body;
}

std::string onLocalhost(std::string address) {  // another host as far as clients can tell
    return address.replace(address.find("127.0.0.1"), 9, "localhost");
}

// Holds answers back until it is opened.
class Gate {
public:
    // The count goes up before the wait and never down, so waiting() tells how many have come to
    // the gate, including those already let through.
    void pass() {
        std::unique_lock lock(_mutex);
        ++_waiting;
        _changed.wait(lock, [&] { return _open; });
    }
    void open() {
        std::lock_guard lock(_mutex);
        _open = true;
        _changed.notify_all();
    }
    int waiting() {
        std::lock_guard lock(_mutex);
        return _waiting;
    }

private:
    std::mutex _mutex;
    std::condition_variable _changed;
    int _waiting = 0;
    bool _open = false;
};

struct Listener : Object {};

struct NetworkTest : testing::Test {
    // Closed objects are freed here, while the network and the loop still exist; as members they
    // go only after this body.
    ~NetworkTest() override {
        listener = nullptr;
        Object::freeClosed();
    }

    // Looks at the condition about every millisecond until it holds or 20 seconds have passed.
    // Running out of time only records a failure, and the test goes on after the call. Both timers
    // must end here, since the check refers to the condition of this call.
    template <class Condition>
    void turnUntil(Condition condition) {
        Id check = loop.every(listener.get(), 1_ms, [&] {
            if (condition()) loop.quit();
        });
        Id limit = loop.after(listener.get(), 20_s, [&] {
            ADD_FAILURE() << "waited too long";
            loop.quit();
        });
        loop.run();
        listener->end(check);
        listener->end(limit);
    }
    // Gives back the load whether it completed or failed, so callers have to look at its status or
    // failure. The listeners refer to the local flag and are removed before it goes out of scope.
    Ref<http::Load> finished(Request request) {
        auto load = http::load(std::move(request));
        bool over = false;
        load->sigComplete.add(listener.get(), [&] { over = true; });
        load->sigFailed.add(listener.get(), [&] { over = true; });
        turnUntil([&] { return over; });
        load->sigComplete.removeAll();
        load->sigFailed.removeAll();
        return load;
    }

    Loop loop;
    http::Network network{loop};
    Ref<Listener> listener = make<Listener>();
};

}  // namespace

TEST_F(NetworkTest, CarriesRequestsAndAnswersWhole) {
    WireServer server([](const std::string& request) {
        if (request.starts_with("GET /moved")) return page("", "Location: /echo?moved\r\n", "302 Found");
        if (request.starts_with("GET /missing")) return page("no such page", "", "404 Not Found");
        return page(request);
    });
    const Bytes binary{0, 1, 255, 0};
    // The echo comes back as the body, so these checks see the request exactly as it was on the
    // wire, with the zero bytes of the binary body and the header that has no value.
    auto posted = finished({.address = server.address("/echo"),
                            .method = http::Method::post,
                            .headers = {{"Content-Type", "application/x-amf"}, {"X-Empty", ""}},
                            .body = binary});
    std::string echo(asText(posted->body()));
    EXPECT_TRUE(echo.starts_with("POST /echo HTTP/1.1\r\n")) << echo;
    EXPECT_TRUE(echo.ends_with("\r\n\r\n" + std::string(asText(binary)))) << echo;
    for (auto line : {"Content-Type: application/x-amf\r\n", "X-Empty:\r\n"})
        EXPECT_NE(echo.find(line), echo.npos);
    EXPECT_EQ(echo.find("Accept-Encoding"), echo.npos) << "compressed bodies would not match their totals";
    EXPECT_EQ(posted->total(), posted->loaded());

    EXPECT_TRUE(
        asText(finished({.address = server.address("/moved")})->body()).starts_with("GET /echo?moved "));
    EXPECT_TRUE(asText(finished({.address = server.address("/x"), .method = http::Method::remove})->body())
                    .starts_with("DELETE /x "));
    auto missing = finished({.address = server.address("/missing"), .bodyOnError = true});
    EXPECT_EQ(std::to_string(missing->status()) + std::string(asText(missing->body())), "404no such page");
}

TEST_F(NetworkTest, ShortBodiesAndDeadServersAreFailures) {
    std::string deadAddress;
    {
        // Content-Length says 9, but only 6 bytes of the body come before the connection closes.
        WireServer server([](auto&) { return page("all of it").substr(0, page("all of it").size() - 3); });
        deadAddress = server.address("/");
        auto load = finished({.address = deadAddress});
        EXPECT_EQ(load->status(), 200);
        EXPECT_NE(load->failure().text, "");
        EXPECT_TRUE(load->failure().sent);
    }
    // The server ended with its block, so nothing listens at the address, and the failure must say
    // that the request was not sent.
    auto load = finished({.address = deadAddress});
    EXPECT_NE(load->failure().text, "");
    EXPECT_FALSE(load->failure().sent);
}

TEST_F(NetworkTest, LongBodiesPassOnlyWhereTheyAreExpected) {
    const std::size_t LENGTH = 70'000'000;
    WireServer server([&](auto&) { return page(std::string(LENGTH, 'x')); });

    // The body is exactly as long as atMost, which must still pass. The pieces taken at each
    // progress have to add up to the whole, so none may be lost or given twice.
    auto stream = http::load({.address = server.address("/"), .atMost = LENGTH});
    std::size_t taken = 0;
    bool complete = false;
    stream->sigProgress.add(listener.get(), [&](http::Load& load) { taken += load.take().size(); });
    stream->sigComplete.add(listener.get(), [&] { complete = true; });
    turnUntil([&] { return complete; });
    EXPECT_EQ(taken, LENGTH);

    EXPECT_NE(finished({.address = server.address("/")})->failure().text, "");
}

TEST_F(NetworkTest, AClosedLoadHangsUpAndTheOthersGoOn) {
    Gate gate;
    WireServer server([&](const std::string& request) {
        if (request.starts_with("GET /slow")) gate.pass();
        return page("done");
    });
    auto slow = http::load({.address = server.address("/slow")});
    int heard = 0;
    slow->sigComplete.add(listener.get(), [&] { ++heard; });
    slow->sigFailed.add(listener.get(), [&] { ++heard; });
    // The request has now reached the server, so the load is closed in the middle of its exchange.
    turnUntil([&] { return gate.waiting() == 1; });
    slow->close();
    gate.open();
    // This load also gives the loop time in which a late signal of the closed one would be
    // counted.
    EXPECT_EQ(asText(finished({.address = server.address("/")})->body()), "done");
    EXPECT_EQ(heard, 0);
}

TEST_F(NetworkTest, ManyLoadsShareSixConnectionsToAHost) {
    const int COUNT = 60;
    Gate gate;
    WireServer server([&](const std::string& request) {
        if (request.find("Host: localhost") == request.npos) gate.pass();
        return page(request.substr(0, request.find(" HTTP")));
    });
    int right = 0;
    for (int i = 0; i < COUNT; ++i) {
        std::string path = "/" + std::to_string(i);
        // The test drops its own reference at the end of each round, and the load must finish all
        // the same.
        auto load = http::load({.address = server.address(path)});
        load->sigComplete.add(listener.get(),
                              [&, path](http::Load& load) { right += asText(load.body()) == "GET " + path; });
    }
    turnUntil([&] { return gate.waiting() >= 6; });
    // A seventh connection would have reached the server before this request.
    finished({.address = onLocalhost(server.address("/"))});
    EXPECT_EQ(gate.waiting(), 6);
    gate.open();
    turnUntil([&] { return right == COUNT; });
}

// When a list of pictures scrolls away, many loads are closed at once, in any state.
TEST_F(NetworkTest, LoadsThatAreGivenUpMakeRoom) {
    WireServer server([](auto&) { return page("done"); });
    const std::string address = onLocalhost(server.address("/"));  // looking up the name takes a moment
    for (int turns = 0; turns < 12; ++turns) {
        std::vector<Ref<http::Load>> pictures;
        for (int i = 0; i < 8; ++i) pictures.push_back(http::load({.address = address}));
        int past = 0;
        // Round 0 stops at the first check and round 11 at the twelfth, so the loads are closed at
        // ever later moments. Eight are two more than the connections a host gets, so some may
        // still be waiting in line.
        turnUntil([&] { return past++ == turns; });
        for (auto& picture : pictures) picture->close();
        EXPECT_EQ(asText(finished({.address = address})->body()), "done") << turns;
    }
}

TEST_F(NetworkTest, CookiesGoBackToTheirHostUntilForgotten) {
    WireServer server([](const std::string& request) {
        // The server remembers nothing itself: "known" means that the client sent back the cookie
        // of an earlier answer.
        bool known = request.find("Cookie: machine=7\r\n") != request.npos;
        return page(known ? "known" : "new", "Set-Cookie: machine=7; Path=/\r\n");
    });
    auto answer = [&](const std::string& address) {
        return std::string(asText(finished({.address = address})->body()));
    };
    EXPECT_EQ(answer(server.address("/")), "new");
    EXPECT_EQ(answer(server.address("/")), "known");
    EXPECT_EQ(answer(onLocalhost(server.address("/"))), "new");
    http::forgetCookies();
    EXPECT_EQ(answer(server.address("/")), "new");
}
