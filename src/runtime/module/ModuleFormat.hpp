#pragma once
#include <cstddef>
#include <string_view>

#include "runtime/module/Abi.hpp"

// The format of a module file:
//
//     8 bytes  "SLOTMOD1"
//     4        length N of the header, high byte first
//     N        header, JSON: id, kind, version, target, abi, size, sha256, and perhaps builtin
//     64       Ed25519 signature over all of the above
//     size     payload: a shared object, a zip archive of assets, or nothing when a class is built in

namespace rt::module {

inline constexpr std::string_view MARK = "SLOTMOD1";
inline constexpr std::size_t LENGTH_SIZE = 4, LONGEST_HEADER = 65536;
inline constexpr std::string_view CODE = "code", ASSETS = "assets";

// The `target` of a file with code. For assets, it is the name of a device layout.
#if defined(__x86_64__)
inline constexpr std::string_view MACHINE = "linux-x86_64";
#elif defined(__aarch64__)
inline constexpr std::string_view MACHINE = "linux-arm64";
#endif

constexpr int abiOf(std::string_view kind) {
    return kind == CODE ? ABI : 0;  // assets don't depend on classes
}

}  // namespace rt::module
