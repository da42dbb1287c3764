#pragma once
#include <httplib.h>
#include <poll.h>

#include <condition_variable>
#include <list>
#include <thread>
#include <utility>

namespace rt {

// What a visitor says and is told. The question must come soon and in few words.
class Visit final : public httplib::Stream {
public:
    explicit Visit(socket_t socket) : _socket(socket) {}
    void allow(std::size_t bytes) { _allowed = bytes; }  // that may still come; at first those of the head

    ssize_t read(char* to, std::size_t size) override {
        if (_next == _end) {
            if (!awaits(POLLIN, _deadline)) return -1;
            const ssize_t count = recv(_socket, _heard.data(), std::min(_heard.size(), _allowed), 0);
            if (count <= 0) return count;
            _next = _heard.data();
            _end = _next + count;
            _allowed -= std::size_t(count);
        }
        size = std::min(size, std::size_t(_end - _next));
        std::copy_n(_next, size, to);
        _next += size;
        return ssize_t(size);
    }
    ssize_t write(const char* from, std::size_t size) override {
        return is_writable() ? send(_socket, from, size, MSG_NOSIGNAL) : -1;
    }
    bool is_readable() const override { return _next != _end || awaits(POLLIN, _deadline); }
    bool is_writable() const override { return awaits(POLLOUT, Clock::now() + PATIENCE); }
    void get_remote_ip_and_port(std::string&, int&) const override {}
    void get_local_ip_and_port(std::string&, int&) const override {}
    socket_t socket() const override { return _socket; }

private:
    using Clock = std::chrono::steady_clock;
    static constexpr std::chrono::seconds PATIENCE{5};

    bool awaits(short event, Clock::time_point until) const {
        const auto left = std::chrono::ceil<std::chrono::milliseconds>(until - Clock::now()).count();
        pollfd waiting{_socket, event, 0};
        return left > 0 && poll(&waiting, 1, int(left)) > 0;
    }

    const socket_t _socket;
    const Clock::time_point _deadline = Clock::now() + PATIENCE;
    std::size_t _allowed = 64 << 10;
    std::array<char, 4096> _heard;
    const char *_next = nullptr, *_end = nullptr;
};

// A web server that only this device reaches. Whoever uses it says what it answers, then starts it. For sources that may
// include the HTTP library.
//
// Each visitor has a thread, so that a slow one keeps nobody waiting. When there are too many, the first one must go.
class LocalServer : public httplib::Server {
public:
    explicit LocalServer(std::size_t largestBody = 0) : _largestBody(largestBody) {
        set_payload_max_length(largestBody);
        set_socket_options([](socket_t socket) {  // the default would share the port with others
            int yes = 1;
            setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        });
        new_task_queue = [this] { return new Doorman(*this); };
    }
    ~LocalServer() override { finish(); }

    bool start(int port) {  // 0: any free one; false: it is taken, or none is free
        constexpr const char* HERE = "127.0.0.1";
        if (port && !bind_to_port(HERE, port)) return false;
        _port = port ? port : bind_to_any_port(HERE);
        if (_port < 0) return false;
        ::listen(svr_sock_,
                 SOMAXCONN);  // the library lets five wait at the door, others come back seconds later
        _thread = std::thread([this] { listen_after_bind(); });
        while (!is_running()) std::this_thread::yield();  // until then it cannot be stopped
        return true;
    }
    void stop() {  // frees the port at once
        if (!std::exchange(_isStopped, true)) httplib::Server::stop();
    }
    int port() const { return _port; }

protected:
    void finish() {  // until nobody asks any more: for destructors of those whose members answer
        stop();
        if (_thread.joinable()) _thread.join();
    }

private:
    struct Doorman : httplib::TaskQueue {
        explicit Doorman(LocalServer& server) : server(server) {}
        void enqueue(std::function<void()> receive) override { receive(); }
        void shutdown() override { server.close(); }
        LocalServer& server;
    };

    bool process_and_close_socket(socket_t socket) override {
        constexpr std::size_t MOST = 64;
        std::unique_lock lock(_mutex);
        while (_visitors.size() == MOST) {
            ::shutdown(_visitors.front(), SHUT_RDWR);
            _changed.wait(lock);
        }
        _visitors.push_back(socket);
        std::thread([this, socket] { serve(socket); }).detach();
        return true;
    }
    void serve(socket_t socket) {
        Visit visit(socket);
        bool isClosed = false;
        process_request(visit, true, isClosed, [&](httplib::Request&) { visit.allow(_largestBody); });
        std::lock_guard lock(_mutex);
        ::shutdown(socket, SHUT_RDWR);
        ::close(socket);
        _visitors.remove(socket);
        _changed.notify_all();
    }
    void close() {  // waits a moment for answers that are being written
        std::unique_lock lock(_mutex);
        auto isEmpty = [this] { return _visitors.empty(); };
        _changed.wait_for(lock, std::chrono::seconds(1), isEmpty);
        for (socket_t socket : _visitors) ::shutdown(socket, SHUT_RDWR);
        _changed.wait(lock, isEmpty);
    }

    const std::size_t _largestBody;
    bool _isStopped = false;
    int _port = 0;
    std::thread _thread;
    std::mutex _mutex;
    std::condition_variable _changed;
    std::list<socket_t> _visitors;
};

}  // namespace rt
