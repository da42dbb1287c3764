#pragma once
#include <memory>

#include "runtime/file/Path.hpp"
#include "runtime/native/NativeContext.hpp"

namespace rt {

// The device's web server: gives the files of a folder to pages on this device, and to nobody else.
class PageServer final : public NativeHalf {
public:
    explicit PageServer(int port = 8080);  // on which page addresses are built; 0: any free one

    bool start(const Path& folder);  // false: the port is taken
    void stop();
    int port() const;  // 0 while it does not run

protected:
    void onClose() override { _serving = nullptr; }

private:
    struct Serving;
    const int _port;
    std::shared_ptr<Serving> _serving;
};

}  // namespace rt
