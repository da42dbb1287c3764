#include "desktop/PageServer.hpp"

#include "runtime/file/File.hpp"
#include "runtime/net/Address.hpp"
#include "runtime/net/LocalServer.hpp"
#include "runtime/object/Log.hpp"

namespace rt {

PageServer::PageServer(int port) : NativeHalf("com.hollin.android.webserver.ext"), _port(port) {
    on("webserver.start", [this](const Value& arguments) {
        if (!start(Path(arguments[0].text())))
            log(Level::error, "PageServer", "Port " + std::to_string(_port) + " is taken: no page will load");
    });
    on("webserver.stop", [this](const Value&) { stop(); });
    on("webserver.is.running", [this](const Value&) { return bool(_server); });
}

bool PageServer::start(const Path& folder) {
    if (_server && _folder == folder) return true;
    stop();
    auto server = std::make_shared<LocalServer>();
    const bool isFree =
        server->start(_port, [folder](LocalServer::Request request, LocalServer::Reply reply) {
            const std::string name = request.address.substr(1, request.address.find('?') - 1);
            const auto file = file::find(folder, http::percentDecoded(name));
            reply({.status = file ? 200 : 404, .file = file});
        });
    if (!isFree) return false;
    _server = std::move(server);
    _folder = folder;
    return true;
}

int PageServer::port() const {
    return _server ? _server->port() : 0;
}

}  // namespace rt
