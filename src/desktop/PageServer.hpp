#pragma once
#include <memory>

#include "runtime/file/Path.hpp"
#include "runtime/native/NativeContext.hpp"

namespace rt {

class LocalServer;

// The device's web server. It serves the files of a folder, and only this device can reach it.
class PageServer final : public NativeHalf {
public:
    explicit PageServer(int port = 8080);  // the one in the addresses of pages; 0: any free one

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
