// Makes the publisher's keys, and packs and signs module files.

#include <fcntl.h>
#include <sodium.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <sstream>
#include <stdexcept>
#include <vector>

#include "runtime/module/ModuleFormat.hpp"

namespace {

using namespace rt;
using Arguments = std::vector<std::string>;

constexpr const char* HELP = R"(module-tool key KEYFILE
    makes a key pair, unless the file is there, and prints the public key
module-tool trust HEADER KEY...
    writes the source of what a build trusts: public keys, or key files, which give theirs
module-tool pack KEYFILE MODULE id=NAME version=69 payload=FILE
    with a shared object as payload, or with kind=assets target=phone and a zip archive,
    or with builtin=CLASS, compiled into the app, instead of a payload.
    version=@FILE takes it from a file; without one it is made from the content. "{version}" in MODULE stands for it:
    then the other versions go
)";

// Gives a view of the text's own bytes, as libsodium wants them unsigned. The pointer is valid no
// longer than the string, so a temporary may be passed only within the same statement.
const unsigned char* bytes(const std::string& text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

std::string read(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw std::runtime_error("cannot read " + path);
    return (std::ostringstream() << file.rdbuf()).str();
}

// The mode counts just when the file is created; an existing file is emptied and keeps its
// permissions. A short write is an error too.
void write(const std::string& path, const std::string& content, mode_t mode = 0666) {
    int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC, mode);
    bool done = file >= 0 && ::write(file, content.data(), content.size()) == ssize_t(content.size());
    // close stands before the test of done, so the descriptor is closed even after a failed write.
    if (file < 0 || close(file) != 0 || !done) throw std::runtime_error("cannot write " + path);
}

std::string hex(const std::string& binary) {
    // sodium_bin2hex adds a closing zero byte, so the buffer has one character more, which is then
    // dropped: 2 bytes need 5 characters and leave 4.
    std::string text(binary.size() * 2 + 1, '\0');
    sodium_bin2hex(text.data(), text.size(), bytes(binary), binary.size());
    text.pop_back();
    return text;
}

// A key file holds the secret key as hexadecimal digits; its second half is the public one.
std::string readKey(const std::string& path) {
    std::string text = read(path), key(crypto_sign_SECRETKEYBYTES, '\0');
    std::size_t size = 0;
    // Skips line breaks, since makeKey ends the file with one. size receives the number of decoded
    // bytes, and the test below turns down a key that is too short.
    sodium_hex2bin(reinterpret_cast<unsigned char*>(key.data()), key.size(), text.data(), text.size(), "\n",
                   &size, nullptr);
    if (size != key.size()) throw std::runtime_error(path + " is no key file");
    return key;
}

// Takes 64 lower-case hexadecimal digits as the key itself and anything else as the path of a key
// file. Such a file gives 128 digits, of which the last 64 are the public key.
std::string publicKey(const std::string& given) {
    constexpr std::size_t DIGITS = crypto_sign_PUBLICKEYBYTES * 2;
    if (given.size() == DIGITS && given.find_first_not_of("0123456789abcdef") == given.npos) return given;
    return hex(readKey(given)).substr(DIGITS);
}

// Leaves an existing file alone, so a second run prints the same key again. The key is read back
// from the file in both cases.
void makeKey(const std::string& path) {
    if (access(path.c_str(), F_OK) != 0) {
        std::string open(crypto_sign_PUBLICKEYBYTES, '\0'), secret(crypto_sign_SECRETKEYBYTES, '\0');
        crypto_sign_keypair(reinterpret_cast<unsigned char*>(open.data()),
                            reinterpret_cast<unsigned char*>(secret.data()));
        write(path, hex(secret) + "\n", 0600);
    }
    std::puts(publicKey(path).c_str());
}

// All keys are read before the header is written, so a bad key file ends the run with the old
// header intact.
void trust(const std::string& header, const Arguments& keys) {
    std::string source =
        "#pragma once\n#include <array>\n#include <string_view>\n\n"
        "inline constexpr std::array<std::string_view, " +
        std::to_string(keys.size()) + "> TRUSTED_KEYS{";
    for (const std::string& key : keys) source += "\n    \"" + publicKey(key) + "\",";
    write(header, source + "};\n");
}

std::string digestOf(const std::string& content) {
    std::string digest(crypto_hash_sha256_BYTES, '\0');
    crypto_hash_sha256(reinterpret_cast<unsigned char*>(digest.data()), bytes(content), content.size());
    return hex(digest);
}

// Puts the version into the module's file name and removes the files of other versions.
std::filesystem::path placeOf(const std::string& module, const std::string& version) {
    constexpr std::string_view PLACE = "{version}";
    const std::size_t at = module.find(PLACE);
    if (at == module.npos) return module;
    const std::string start = module.substr(0, at), ending = module.substr(at + PLACE.size());
    const std::filesystem::path folder = std::filesystem::path(start).parent_path();
    std::filesystem::create_directories(folder);
    std::vector<std::string> others;
    // Collects the paths first, because it is unspecified whether a directory iterator notices
    // files removed while it runs.
    for (const auto& file : std::filesystem::directory_iterator(folder)) others.push_back(file.path());
    // For "out/reef-{version}.mod" this removes "out/reef-1.mod", which has the same start and
    // ending.
    for (const std::string& other : others)
        if (other.starts_with(start) && other.ends_with(ending)) std::filesystem::remove(other);
    return start + version + ending;
}

// Writes the mark, the header's length, the header as JSON, the signature and then the payload.
// The signature covers all that stands before it; the payload is bound to it through the header's
// sha256.
void pack(const std::string& keyFile, const std::string& module, const Arguments& settings) {
    nlohmann::ordered_json header{
        {"id", ""}, {"kind", module::CODE}, {"version", ""}, {"target", module::MACHINE}};
    std::string payload;
    for (const std::string& setting : settings) {
        std::string name = setting.substr(0, setting.find('='));
        // "version=69" gives "version" and "69". Without "=" the whole setting is the name, and
        // min keeps the start within the string, so the value is empty.
        std::string value = setting.substr(std::min(name.size() + 1, setting.size()));
        if (name == "payload")
            payload = read(value);
        else if (name == "version" && value.starts_with('@'))
            header[name] = read(value.substr(1));
        else if (header.contains(name) || name == "builtin")
            header[name] = value;
        else
            throw std::runtime_error("unknown setting " + name);
    }
    // Has to wait until the settings are read, as kind may have changed.
    header["abi"] = module::abiOf(header["kind"].get<std::string>());
    header["size"] = payload.size();
    header["sha256"] = digestOf(payload);
    constexpr std::size_t DIGITS = 12;
    // The header already holds the payload's digest here, so a change in either the settings or
    // the payload gives another version.
    if (header["version"] == "") header["version"] = digestOf(header.dump()).substr(0, DIGITS);

    std::string text = header.dump(), sealed(module::MARK), signature(crypto_sign_BYTES, '\0');
    // Four bytes, highest first: a length of 300 becomes 0, 0, 1, 44.
    for (int shift = 24; shift >= 0; shift -= 8) sealed += char(text.size() >> shift);
    sealed += text;
    crypto_sign_detached(reinterpret_cast<unsigned char*>(signature.data()), nullptr, bytes(sealed),
                         sealed.size(), bytes(readKey(keyFile)));
    // placeOf removes the other versions before the new file is written, but after signing, so a
    // bad key file leaves them in place.
    write(placeOf(module, header["version"]), sealed + signature + payload);
}

}  // namespace

// Returns 0 on success, 1 after an error and 2 with the help text when the command or its number
// of arguments doesn't fit.
int main(int count, char** given) {
    Arguments arguments(given + 1, given + count);
    std::string command = arguments.empty() ? "" : arguments[0];
    try {
        // Must come before the other calls to libsodium; a negative result means that it failed.
        if (sodium_init() < 0) throw std::runtime_error("no randomness");
        if (command == "key" && arguments.size() == 2)
            makeKey(arguments[1]);
        else if (command == "trust" && arguments.size() >= 2)
            trust(arguments[1], {arguments.begin() + 2, arguments.end()});
        else if (command == "pack" && arguments.size() > 3)
            pack(arguments[1], arguments[2], {arguments.begin() + 3, arguments.end()});
        else
            return std::fputs(HELP, stderr), 2;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "module-tool: %s\n", error.what());
        return 1;
    }
}
