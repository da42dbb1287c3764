#pragma once
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <string>

namespace kit {

// Somebody at a port of this device, who may say what no proper client would.
class Visitor {
public:
    explicit Visitor(int port, in_addr_t host = INADDR_LOOPBACK) {
        sockaddr_in address{.sin_family = AF_INET,
                            .sin_port = htons(std::uint16_t(port)),
                            .sin_addr = {htonl(host)},
                            .sin_zero = {}};
        _isIn = connect(_socket, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0;
    }
    ~Visitor() { close(_socket); }
    Visitor(const Visitor&) = delete;

    bool say(const std::string& text) {  // false: nobody listens any more
        return _isIn && send(_socket, text.data(), text.size(), MSG_NOSIGNAL) == ssize_t(text.size());
    }
    std::string hear() {  // until the server hangs up
        std::string answer;
        char part[4096];
        for (ssize_t count; _isIn && (count = recv(_socket, part, sizeof part, 0)) > 0;)
            answer.append(part, std::size_t(count));
        return answer;
    }
    std::string ask(const std::string& path, const std::string& headers = "") {
        say("GET " + path + " HTTP/1.1\r\nHost: localhost\r\n" + headers + "\r\n");
        return hear();
    }

private:
    const int _socket = socket(AF_INET, SOCK_STREAM, 0);
    bool _isIn;
};

}  // namespace kit
