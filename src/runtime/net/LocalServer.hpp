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

// A web server that only this device reaches. One thread serves all visitors; each may ask once. When there are too many,
// the one that came first must go.
class LocalServer {
public:
    struct Request {
        std::string method, address;                 // "GET", path and query
        std::map<std::string, std::string> headers;  // their names are in lower case
        Bytes body;
    };
    struct Answer {
        int status = 200;
        std::string type = "text/plain";
        Bytes body = {};
        std::optional<Path> file = {};  // sent in place of the body, with the type that its ending tells
        int bytesPerSecond = 0;         // of the file; 0: as fast as it goes
    };
    // The server calls the handler on its own thread, so work that takes long has to go elsewhere. The reply may come
    // from any thread, also after the server's end.
    using Reply = std::function<void(Answer)>;
    using Handler = std::function<void(Request, Reply)>;

    // Patience is the time for a whole request, and for each part of an answer.
    explicit LocalServer(std::size_t largestBody = 0, Ms patience = 5_s);
    ~LocalServer();  // hangs up on all visitors and frees the port

    bool start(int port, Handler handler);  // 0: any free one; false: it is taken, or none is free
    int port() const;

private:
    struct Inside;
    const std::shared_ptr<Inside> _inside;
};

}  // namespace rt
