#pragma once
#include <string>

#include "runtime/module/ModuleFormat.hpp"
#include "runtime/value/Bytes.hpp"

namespace rt {

// What is wanted of a module file. A valid one of another slot or version must not take its place.
struct ModuleAsk {
    std::string id, version;
    std::string_view kind = module::CODE;
    std::string target = std::string(module::MACHINE);
};

struct ModuleFile {
    std::string builtin;  // name of a class; empty: the code is in the payload
    Bytes digest;         // SHA-256 of the payload
    Bytes payload;
};

// Gives the payload only when everything before it is in order: signature, what was asked for, size, digest.
// Throws otherwise.
ModuleFile openModule(Bytes content, const ModuleAsk& ask);

}  // namespace rt
