#include "desktop/PageServer.hpp"

#include "runtime/file/File.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/net/LocalServer.hpp"
#include "runtime/object/Log.hpp"

namespace rt {

struct PageServer::Serving : LocalServer {
    explicit Serving(const Path& folder) : folder(folder) {
        set_mount_point("/", folder.text());
        set_pre_routing_handler([folder](const httplib::Request& request, httplib::Response& response) {
            auto path = folder.below(std::string_view(request.path).substr(1));
            if (path && !file::hasLink(folder, *path)) return httplib::Server::HandlerResponse::Unhandled;
            response.status = 404;
            return httplib::Server::HandlerResponse::Handled;
        });
    }
    const Path folder;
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
    if (_serving && _serving->folder == folder) return true;
    stop();
    auto serving = std::make_shared<Serving>(folder);
    if (!serving->start(_port)) return false;
    _serving = std::move(serving);
    return true;
}

void PageServer::stop() {
    if (!_serving) return;
    _serving->stop();  // frees the port; its last pages end on the worker
    loop().work(
        Worker::heavy, this,
        [serving = std::exchange(_serving, nullptr)]() mutable { return !(serving = nullptr); }, [] {});
}

int PageServer::port() const {
    return _serving ? _serving->port() : 0;
}

}  // namespace rt
