#pragma once
#include <memory>

#include "runtime/net/LocalServer.hpp"
#include "server/Operator.hpp"

namespace kelo::server {

// Makes the operator available on a port of this device. The web server has a thread of its own, but the operator
// answers all requests on the loop's thread.
class OperatorServer {
public:
    explicit OperatorServer(Operator::Options options) : _options(std::move(options)) {}
    OperatorServer(const OperatorServer&) = delete;

    bool start(int port = 0);  // 0: any free one; false: the port is taken
    int port() const { return _server ? _server->port() : 0; }
    void stop() { _server = nullptr; }

    // Null before the first start(): only the server that has got the port may open the players' file.
    Ref<Operator> rules;

private:
    const Operator::Options _options;
    std::shared_ptr<rt::LocalServer> _server;
};

}  // namespace kelo::server
