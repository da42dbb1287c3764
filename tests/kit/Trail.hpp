#pragma once
#include <map>
#include <ostream>
#include <string>
#include <vector>

#include "runtime/core/Core.hpp"

namespace kit {

// Prints what all cores do while it lives: each notification with its body, below it the commands and mediators that
// hear it, and below these what they send. A command that goes on later, after an answer of the server say, stands for
// itself and names the macros that it is a step of.
class Trail {
public:
    explicit Trail(std::ostream& out);
    ~Trail() { rt::Core::s_watcher = nullptr; }
    Trail(const Trail&) = delete;

private:
    std::string nameOf(const rt::Object& object) const;

    std::ostream& _out;
    std::vector<const rt::Object*> _running;  // hearers, each inside the one before; null: a notification
    std::map<const rt::Object*, std::string> _macros;  // of each command, as the end of its name
};

}  // namespace kit
