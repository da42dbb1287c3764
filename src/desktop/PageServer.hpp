#pragma once
#include <memory>

#include "runtime/file/Path.hpp"
#include "runtime/native/NativeContext.hpp"

namespace rt {

class LocalServer;

// The device's web server: gives the files of a folder to pages on this device, and to nobody else.
class PageServer final : public NativeHalf {
public:
    explicit PageServer(int port = 8080);  // on which page addresses are built; 0: any free one

    bool start(const Path& folder);  // false: the port is taken
    void stop() { _server = nullptr; }
    int port() const;  // 0 while it does not run

protected:
    void onClose() override { stop(); }

private:
    const int _port;
    Path _folder;
    std::shared_ptr<LocalServer> _server;
};

}  // namespace rt
