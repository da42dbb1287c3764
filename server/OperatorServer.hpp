#pragma once
#include <memory>

#include "runtime/net/LocalServer.hpp"
#include "server/Operator.hpp"

namespace kelo::server {

// The operator behind a port of this device. The server's thread carries bytes only: requests are answered on the loop.
class OperatorServer {
public:
    explicit OperatorServer(Operator::Options options) : _options(std::move(options)) {}
    OperatorServer(const OperatorServer&) = delete;

    bool start(int port = 0);  // 0: any free one; false: the port is taken
    int port() const { return _server ? _server->port() : 0; }
    void stop() { _server = nullptr; }

    Ref<Operator> rules;  // From the first start on: nobody touches the players' file without the port.

private:
    const Operator::Options _options;
    std::shared_ptr<rt::LocalServer> _server;
};

}  // namespace kelo::server
