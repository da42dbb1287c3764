#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "runtime/file/Path.hpp"
#include "runtime/value/Bytes.hpp"
#include "runtime/value/Ms.hpp"

namespace rt {

// A web server that only this device can reach. One thread serves all visitors. Each connection carries one request.
// When there are too many connections, the oldest one that hasn't sent a whole request is closed.
class LocalServer {
public:
    struct Request {
        std::string method, address;                 // "GET", path and query
        std::map<std::string, std::string> headers;  // their names are in lower case
        Bytes body;
        std::weak_ptr<const void> visitor;  // expires when nobody waits for the answer any more
    };
    struct Answer {
        int status = 200;
        std::string type = "text/plain";
        Bytes body = {};
        std::optional<Path> file = {};  // sent instead of the body; its extension tells the type
        int bytesPerSecond = 0;         // for the file; 0: unlimited
    };
    // The server calls the handler on its own thread, so long work has to be done elsewhere. The reply may be called on
    // any thread, also after the server has ended.
    using Reply = std::function<void(Answer)>;
    using Handler = std::function<void(Request, Reply)>;

    // `patience` is the time limit for receiving a whole request, and for sending each part of an answer.
    explicit LocalServer(std::size_t largestBody = 0, Ms patience = 5_s);
    ~LocalServer();  // closes all connections and frees the port

    bool start(int port, Handler handler);  // 0: any free one; false: it is taken, or none is free
    int port() const;

private:
    struct Inside;
    const std::shared_ptr<Inside> _inside;
};

}  // namespace rt
