#pragma once

#include <stdexcept>
#include <string>

namespace assetc {

struct Place {
    std::string file;
    int line = 0;
};

// Bad input. The build shows it as one line: file:line: name: what is wrong.
struct Fault : std::runtime_error {
    Fault(const Place& place, const std::string& name, const std::string& what);
};

int lineAt(const std::string& text, size_t offset);

}  // namespace assetc
