/*
 * Runs a small HTTP server on the loopback address that passes requests to a handler and sends
 * back the Answer given through a Reply. admitVisitors() accepts connections and spawns a serve()
 * for each, which reads one request, sleeps on the visitor's timer until a reply cancels it, and
 * sends the answer. The coroutines run on the single thread of `io`, so they share the list of
 * visitors without a lock, and replies are posted to that thread.
 */
#include "runtime/net/LocalServer.hpp"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http/parser.hpp>
#include <boost/beast/http/read.hpp>
#include <boost/beast/http/vector_body.hpp>
#include <deque>
#include <thread>

#include "runtime/file/File.hpp"
#include "runtime/value/String.hpp"

namespace rt {

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace web = boost::beast::http;
using asio::use_awaitable;
using asio::ip::tcp;
using Content = web::vector_body<std::uint8_t>;

constexpr std::size_t MOST_VISITORS = 256;  // with a file for each, half of what a process may usually open
constexpr std::size_t LARGEST_HEAD = 64 << 10;
constexpr std::chrono::minutes LONGEST_WORK{1};       // until the reply; after that the visitor gets an error
constexpr std::chrono::milliseconds TIME_TO_ASK{10};  // before somebody else may take the place
using Clock = std::chrono::steady_clock;

// One connection. The list of visitors, replyTo() and noticeLeaving() hold only weak pointers to
// it, so they don't keep it open after its serve() has ended.
struct Visitor {
    explicit Visitor(tcp::socket socket) : stream(std::move(socket)), timer(stream.get_executor()) {}
    // Closing makes a pending read or write fail, and the cancel wakes a serve() that waits for
    // its answer; its next write then fails and ends the visit.
    void dismiss() {
        stream.close();
        timer.cancel();
    }

    beast::tcp_stream stream;
    Clock::time_point staysUntil = Clock::now() + TIME_TO_ASK;  // even if others wait to come in
    asio::steady_timer timer;  // waits for the answer, which cancels it; later it slows down a file
    // Stays 503 when the timer runs out before a reply has come.
    LocalServer::Answer answer{.status = 503};
};

LocalServer::Request requestOf(web::request<Content> message) {
    LocalServer::Request request{.method = message.method_string(), .address = message.target()};
    // Lower-case names let the handler find a header however the client spells it. Of a repeated
    // header, the last value remains.
    for (const auto& field : message) request.headers[lowerCase(field.name_string())] = field.value();
    request.body = std::move(message.body());
    return request;
}

const char* typeOf(std::string_view file) {  // browsers recognise pictures and sounds without a type
    constexpr std::pair<const char*, const char*> TYPES[] = {{".html", "text/html"},
                                                             {".css", "text/css"},
                                                             {".js", "text/javascript"},
                                                             {".json", "application/json"},
                                                             {".svg", "image/svg+xml"}};
    for (const auto& [ending, type] : TYPES)
        if (file.ends_with(ending)) return type;
    return "application/octet-stream";
}

std::string headOf(const LocalServer::Answer& answer) {
    const auto size = answer.file ? *file::size(*answer.file) : answer.body.size();
    // The connection is announced as closing because serve() reads no second request from it.
    return "HTTP/1.1 " + std::to_string(answer.status) + " " +
           std::string(web::obsolete_reason(web::status(answer.status))) +
           "\r\nContent-Type: " + (answer.file ? typeOf(answer.file->text()) : answer.type) +
           "\r\nContent-Length: " + std::to_string(size) + "\r\nConnection: close\r\n\r\n";
}

}  // namespace

// Shared, so that a Reply kept by the app beyond the server's life can tell through a weak pointer
// that the server is gone.
struct LocalServer::Inside : std::enable_shared_from_this<Inside> {
    // Rounding up keeps a patience of a fraction of a millisecond from becoming zero.
    Inside(std::size_t largestBody, Ms patience)
        : largestBody(largestBody), patience(std::chrono::ceil<std::chrono::milliseconds>(patience)) {}

    asio::awaitable<void> admitVisitors() {
        for (;;) {
            beast::error_code error;
            // The error goes into a variable because an exception would leave the loop, and nobody
            // would be admitted any more.
            tcp::socket socket = co_await acceptor.async_accept(asio::redirect_error(use_awaitable, error));
            if (error) {  // for example because the process has too many open files
                co_await makeRoom();
                continue;
            }
            while (visitors.size() == MOST_VISITORS) co_await makeRoom();
            auto visitor = std::make_shared<Visitor>(std::move(socket));
            visitors.push_back(visitor);
            asio::co_spawn(io, serve(std::move(visitor)), asio::detached);  // an error ends only this visit
        }
    }

    // Dismisses the visitor who has kept silent the longest. If all have asked for something, waits a little.
    asio::awaitable<void> makeRoom() {
        // Ended visits leave expired pointers behind, and removing those is room enough. If there
        // were none, every pointer below can be locked, since no other coroutine runs before the
        // next co_await.
        if (std::erase_if(visitors, [](const auto& visitor) { return visitor.expired(); })) co_return;
        // The list is in order of arrival and everybody gets the same TIME_TO_ASK, so the first
        // match has waited longest. Whoever has finished asking has the latest possible time point
        // and never matches.
        const auto silent = std::ranges::find_if(
            visitors, [now = Clock::now()](const auto& visitor) { return visitor.lock()->staysUntil < now; });
        if (silent != visitors.end()) {
            silent->lock()->dismiss();
            visitors.erase(silent);
            co_return;
        }
        asio::steady_timer pause(io, std::chrono::milliseconds(5));
        co_await pause.async_wait(use_awaitable);
    }

    asio::awaitable<void> serve(std::shared_ptr<Visitor> visitor) {
        beast::flat_buffer received(2 * LARGEST_HEAD);  // limits a line that never ends
        web::request_parser<Content> parser;
        parser.header_limit(LARGEST_HEAD);
        parser.body_limit(largestBody);
        // This single deadline covers the whole request, head and body; it isn't renewed as pieces
        // arrive, so a slow trickle can't extend it.
        visitor->stream.expires_after(patience);
        beast::error_code error;
        co_await web::async_read(visitor->stream, received, parser,
                                 asio::redirect_error(use_awaitable, error));
        visitor->staysUntil = Clock::time_point::max();  // whoever has asked gets the answer
        // A body over the limit still gets an answer. After any other read error, such as a
        // timeout or a closed connection, the visit ends without one.
        if (error == web::error::body_limit)
            visitor->answer.status = 413;
        else if (error)
            co_return;
        else if (parser.get().count(web::field::content_encoding))
            visitor->answer.status = 415;  // a small packed body could fill the memory when unpacked
        else {
            visitor->timer.expires_after(LONGEST_WORK);
            Request request = requestOf(parser.release());
            request.visitor = visitor;
            if (request.method == "POST") noticeLeaving(visitor);
            handler(std::move(request), replyTo(visitor));
            // It makes no difference here whether the timer was cancelled or ran out: `answer`
            // holds either the reply or the initial 503.
            co_await visitor->timer.async_wait(asio::redirect_error(use_awaitable, error));
        }
        co_await send(*visitor, std::move(visitor->answer));
    }

    // Dismisses a visitor who closes the connection before the answer has arrived. Only what is posted can mean long
    // work, and others may close their half of the connection after a request.
    static void noticeLeaving(const std::shared_ptr<Visitor>& visitor) {
        // The weak pointer keeps this pending wait from prolonging the visit.
        visitor->stream.socket().async_wait(
            tcp::socket::wait_read, [known = std::weak_ptr(visitor)](beast::error_code error) {
                const auto visitor = known.lock();
                // A socket that is readable with no bytes available has been closed by the other
                // side. If there are bytes, the client has merely sent more, and the visitor
                // stays.
                if (visitor && !error && !visitor->stream.socket().available(error)) visitor->dismiss();
            });
    }

    // The Reply may be called from any thread, and after the visit or the server has ended it does
    // nothing.
    Reply replyTo(std::weak_ptr<Visitor> visitor) {
        return [inside = weak_from_this(), visitor](Answer answer) {
            const auto server = inside.lock();
            if (!server) return;
            // Posting matters even when the handler replies before it returns: the cancel then
            // runs after serve() has begun to wait. A cancel before that would wake nobody, and
            // the visitor would wait the full LONGEST_WORK.
            asio::post(server->io, [visitor, answer = std::move(answer)]() mutable {
                const auto waiting = visitor.lock();
                if (!waiting) return;
                waiting->answer = std::move(answer);
                waiting->timer.cancel();
            });
        };
    }

    asio::awaitable<void> send(Visitor& visitor, Answer answer) {
        const file::Handle file(answer.file ? std::fopen(answer.file->c_str(), "rbe") : nullptr);
        const std::string head = headOf(answer);
        co_await write(visitor, asBytes(head));
        if (!file) co_return co_await write(visitor, answer.body);

        const int speed = answer.bytesPerSecond;
        // With a speed, a part holds a twentieth of a second's bytes, at least 1, since an empty
        // part would end the loop at once. Without one, parts are 64 KiB and follow each other
        // without a pause.
        Bytes part(speed ? std::size_t(std::max(speed / 20, 1)) : 64 << 10);
        while (const std::size_t count = std::fread(part.data(), 1, part.size(), file.get())) {
            co_await write(visitor, ByteView(part).first(count));
            if (!speed) continue;
            // At 100000 bytes per second a part has 5000 bytes, and 5000 s / 100000 gives a pause
            // of 50 ms. The conversion to nanoseconds comes before the division, which in whole
            // seconds would give 0.
            visitor.timer.expires_after(std::chrono::nanoseconds(std::chrono::seconds(count)) / speed);
            co_await visitor.timer.async_wait(use_awaitable);
        }
    }

    asio::awaitable<void> write(Visitor& visitor, ByteView bytes) {
        // Renewed for each part, so the patience limits how long one part may stall, not how long
        // a file may take.
        visitor.stream.expires_after(patience);
        co_await asio::async_write(visitor.stream, asio::buffer(bytes.data(), bytes.size()), use_awaitable);
    }

    const std::size_t largestBody;
    const std::chrono::milliseconds patience;
    // Must be declared before the acceptor, which is built on it.
    asio::io_context io{1};
    tcp::acceptor acceptor{io};
    int port = 0;
    Handler handler;
    std::deque<std::weak_ptr<Visitor>> visitors;  // in the order in which they came
    std::thread thread;
};

LocalServer::LocalServer(std::size_t largestBody, Ms patience)
    : _inside(std::make_shared<Inside>(largestBody, patience)) {}

LocalServer::~LocalServer() {
    // Makes run() return without finishing open visits. The join then ensures that no coroutine is
    // still running when _inside is released.
    _inside->io.stop();
    if (_inside->thread.joinable()) _inside->thread.join();
}

bool LocalServer::start(int port, Handler handler) {
    try {
        const tcp::endpoint here(asio::ip::address_v4::loopback(), asio::ip::port_type(port));
        // Throws when the port can't be bound, which the caller sees as false.
        _inside->acceptor = tcp::acceptor(_inside->io, here);
    } catch (const boost::system::system_error&) { return false; }
    // Read back from the socket because port 0 lets the system choose one.
    _inside->port = _inside->acceptor.local_endpoint().port();
    _inside->handler = std::move(handler);
    // This only queues the coroutine; it starts when the thread calls run(), by which time the
    // handler is in place.
    asio::co_spawn(_inside->io, _inside->admitVisitors(), asio::detached);
    _inside->thread = std::thread([this] { _inside->io.run(); });
    return true;
}

int LocalServer::port() const {
    return _inside->port;
}

}  // namespace rt
