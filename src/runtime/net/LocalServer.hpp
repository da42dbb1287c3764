#pragma once
#include <httplib.h>

#include <thread>
#include <utility>

namespace rt {

// A web server that only this device reaches, on a thread of its own. Whoever uses it says what it answers, then starts
// it. For sources that may include the HTTP library.
class LocalServer {
public:
    LocalServer() {
        server.set_socket_options([](socket_t socket) {  // the default would share the port with others
            int yes = 1;
            setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        });
        server.set_keep_alive_max_count(1);  // or stop() would wait for idle visitors
        server.set_keep_alive_timeout(1);
    }
    ~LocalServer() {
        stop();
        if (_thread.joinable()) _thread.join();  // waits for answers that are being written
    }

    bool start(int port) {  // 0: any free one; false: it is taken, or none is free
        constexpr const char* HERE = "127.0.0.1";
        if (port && !server.bind_to_port(HERE, port)) return false;
        _port = port ? port : server.bind_to_any_port(HERE);
        if (_port < 0) return false;
        _thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();  // until then it cannot be stopped
        return true;
    }
    void stop() {  // frees the port at once
        if (!std::exchange(_isStopped, true)) server.stop();
    }
    int port() const { return _port; }

    httplib::Server server;

private:
    bool _isStopped = false;
    int _port = 0;
    std::thread _thread;
};

}  // namespace rt
