#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>

#include "runtime/loop/Loop.hpp"
#include "server/OperatorServer.hpp"

// The operator of a developer's own machine: operator-server [--port N] [--seed N] [--state FILE] [--static FOLDER]

static rt::Path absolute(const char* path) {
    return rt::Path(std::filesystem::absolute(path).lexically_normal().string());
}

static int run(int count, char** arguments) {
    int port = 8090;
    const auto program = std::filesystem::read_symlink("/proc/self/exe");
    kelo::server::Operator::Options options{.files = absolute((program.parent_path() / "static").c_str()),
                                            .seed = std::random_device()()};
    for (int i = 1; i < count; i += 2) {
        const char *name = arguments[i], *value = i + 1 < count ? arguments[i + 1] : "";
        if (!std::strcmp(name, "--port"))
            port = std::atoi(value);
        else if (!std::strcmp(name, "--seed"))
            options.seed = std::strtoull(value, nullptr, 10);
        else if (!std::strcmp(name, "--state"))
            options.state = absolute(value);
        else if (!std::strcmp(name, "--static"))
            options.files = absolute(value);
        else {
            std::fprintf(stderr, "Unknown option %s\n", name);
            return 2;
        }
    }

    rt::Loop loop;
    loop.setFrameRate(1);  // it draws nothing
    kelo::server::OperatorServer server(options);
    if (!server.start(port)) {
        std::fprintf(stderr, "Port %d is taken.\n", port);
        return 1;
    }
    std::printf("The operator's server listens on port %d.\n", server.port());
    std::fflush(stdout);
    loop.run();
    return 0;
}

int main(int count, char** arguments) {
    try {
        return run(count, arguments);
    } catch (const rt::Error& error) {
        std::fprintf(stderr, "The operator's server cannot start: %s\n", error.what());
        return 1;
    }
}
