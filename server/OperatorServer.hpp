#pragma once
#include <memory>

#include "server/Operator.hpp"

namespace kelo::server {

// The operator behind a port of this device. Its threads carry bytes only: each request is answered on the loop.
class OperatorServer {
public:
    explicit OperatorServer(Operator::Options options) : _options(std::move(options)) {}
    ~OperatorServer() { stop(); }
    OperatorServer(const OperatorServer&) = delete;

    bool start(int port = 0);  // 0: any free one; false: the port is taken
    int port() const;
    void stop();

    Ref<Operator> rules;  // From the first start on: nobody touches the players' file without the port.

private:
    struct Serving;
    const Operator::Options _options;
    std::shared_ptr<Serving> _serving;
};

}  // namespace kelo::server
