/*
 * Serves the files of one folder over HTTP on the loopback address, controlled by three functions
 * of a native extension. A start builds a Serving, which holds the server and its listening
 * thread, and keeps it in _serving; null there means that nothing runs. A stop frees the port at
 * once but leaves the wait for the thread to a worker, so the caller isn't held up by pages still
 * being sent.
 */
#include "runtime/native/PageServer.hpp"

#include <httplib.h>

#include <thread>

#include "runtime/file/File.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/object/Log.hpp"

namespace rt {

struct PageServer::Serving {
    explicit Serving(const Path& folder) : folder(folder) {
        server.set_socket_options([](socket_t socket) {  // the default would share the port with others
            int yes = 1;
            setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        });
        server.set_keep_alive_max_count(1);
        server.set_keep_alive_timeout(1);
        server.set_mount_point("/", folder.text());
        server.set_pre_routing_handler(
            [folder](const httplib::Request& request, httplib::Response& response) {
                // A path that below() refuses or in which hasLink() finds a link ends here with a
                // 404; Unhandled passes the request on to the mount point.
                auto path = folder.below(std::string_view(request.path).substr(1));
                if (path && !file::hasLink(folder, *path)) return httplib::Server::HandlerResponse::Unhandled;
                response.status = 404;
                return httplib::Server::HandlerResponse::Handled;
            });
    }
    ~Serving() {
        stop();
        if (thread.joinable()) thread.join();  // waits for pages that are being read
    }
    void stop() {
        // PageServer::stop() and later the destructor both come here; the flag lets only the first
        // call reach the server.
        if (!std::exchange(isStopped, true)) server.stop();
    }

    const Path folder;
    bool isStopped = false;
    httplib::Server server;
    int port = 0;
    std::thread thread;
};

PageServer::PageServer(int port) : NativeHalf("com.hollin.android.webserver.ext"), _port(port) {
    on("webserver.start", [this](const Value& arguments) {
        if (!start(Path(arguments[0].text())))
            log(Level::error, "PageServer", "Port " + std::to_string(_port) + " is taken: no page will load");
    });
    on("webserver.stop", [this](const Value&) { stop(); });
    on("webserver.is.running", [this](const Value&) { return bool(_serving); });
}

bool PageServer::start(const Path& folder) {
    // A repeated start for the same folder keeps the running server. For another folder, the old
    // server must give up a fixed port before the new one can bind it.
    if (_serving && _serving->folder == folder) return true;
    stop();
    constexpr const char* HERE = "127.0.0.1";
    auto serving = std::make_shared<Serving>(folder);
    httplib::Server& server = serving->server;
    if (_port && !server.bind_to_port(HERE, _port)) return false;
    serving->port = _port ? _port : server.bind_to_any_port(HERE);
    // The reference stays valid because the server lives in the Serving, whose destructor joins
    // this thread.
    serving->thread = std::thread([&server] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::yield();  // until then it cannot be stopped
    _serving = std::move(serving);
    return true;
}

void PageServer::stop() {
    if (!_serving) return;
    _serving->stop();  // frees the port; its last pages end on the worker
    // The exchange empties _serving right away, so a new start needn't wait; resetting the pointer
    // on the worker runs ~Serving and its join there.
    loop().work(
        Worker::heavy, this,
        [serving = std::exchange(_serving, nullptr)]() mutable { return !(serving = nullptr); }, [] {});
}

int PageServer::port() const {
    return _serving ? _serving->port : 0;
}

}  // namespace rt
