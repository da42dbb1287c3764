#pragma once
#include <string>

#include "runtime/module/ModuleFormat.hpp"
#include "runtime/value/Bytes.hpp"

namespace rt {

// The module that the caller expects in a file. A file of another slot or version is refused, even when it is signed.
struct ModuleAsk {
    std::string id, version;
    std::string_view kind = module::CODE;
    std::string target = std::string(module::MACHINE);
};

struct ModuleFile {
    std::string builtin;  // name of a class in the app; empty: the code is in the payload
    Bytes digest;         // SHA-256 of the payload
    Bytes payload;
};

// Returns the payload after checking the signature, the size, the digest and that the file is what `ask` wants.
// Throws when a check fails.
ModuleFile openModule(Bytes content, const ModuleAsk& ask);

}  // namespace rt
