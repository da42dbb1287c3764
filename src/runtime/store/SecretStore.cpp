#include "runtime/store/SecretStore.hpp"

#include <sodium.h>

#include <cerrno>

#include "runtime/object/Log.hpp"
#include "runtime/store/StoreFile.hpp"

namespace rt {

namespace {

constexpr std::size_t NONCE = crypto_aead_xchacha20poly1305_ietf_NPUBBYTES;
constexpr std::size_t SEAL = crypto_aead_xchacha20poly1305_ietf_ABYTES;
constexpr std::size_t KEY = crypto_aead_xchacha20poly1305_ietf_KEYBYTES;

// Encrypts a text. The name is authenticated with it, so that entries of the file can't be swapped.
Bytes sealed(const std::string& text, std::string_view name, const Secret& key) {
    Bytes box(NONCE + text.size() + SEAL);
    randombytes_buf(box.data(), NONCE);
    crypto_aead_xchacha20poly1305_ietf_encrypt(box.data() + NONCE, nullptr, asBytes(text).data(), text.size(),
                                               asBytes(name).data(), name.size(), nullptr, box.data(),
                                               asBytes(key.reveal()).data());
    return box;
}

Secret opened(const Bytes& box, std::string_view name, const Secret& key) {
    if (box.size() < NONCE + SEAL) return {};
    std::string text(box.size() - NONCE - SEAL, '\0');
    bool isWhole = crypto_aead_xchacha20poly1305_ietf_decrypt(
                       reinterpret_cast<unsigned char*>(text.data()), nullptr, nullptr, box.data() + NONCE,
                       box.size() - NONCE, asBytes(name).data(), name.size(), box.data(),
                       asBytes(key.reveal()).data()) == 0;
    Secret secret(isWhole ? text : "");
    sodium_memzero(text.data(), text.size());
    return secret;
}

}  // namespace

Result<Secret> SecretStore::key() const {
    Result<Bytes> bytes = file::read(_keyFile);
    if (!bytes && bytes.error().id != ENOENT) return bytes.error();
    if (!bytes || bytes->size() != KEY) return Secret();
    Secret key(asText(*bytes));
    sodium_memzero(bytes->data(), KEY);
    return key;
}

Secret SecretStore::get(std::string_view name) const {
    Result<Value> boxes = file::readMap(_file);
    if (boxes && (*boxes)[name].isAbsent()) return {};
    Result<Secret> key = this->key();
    Secret secret;
    if (boxes && key && !key->empty()) secret = opened((*boxes)[name].bytes(), name, *key);
    if (secret.empty()) log(Level::warning, "SecretStore", "Unreadable: " + std::string(name));
    return secret;
}

file::Failure SecretStore::set(std::string_view name, const Secret& secret) {
    Result<Value> boxes = file::readMap(_file);
    if (!boxes) return boxes.error();
    Result<Secret> key = this->key();
    if (!key) return key.error();
    if (key->empty()) {
        std::string random(KEY, '\0');
        randombytes_buf(random.data(), KEY);
        key = Secret(random);
        sodium_memzero(random.data(), KEY);
        if (file::Failure failure = file::write(_keyFile, asBytes(key->reveal()))) return failure;
    }
    return file::writeMap(_file, boxes->set(name, sealed(secret.reveal(), name, *key)));
}

file::Failure SecretStore::erase(std::string_view name) {
    Result<Value> boxes = file::readMap(_file);
    if (!boxes) return boxes.error();
    boxes->erase(name);
    return file::writeMap(_file, *boxes);
}

file::Failure SecretStore::takeOver(Settings& plain, std::string_view name) {
    Value text = plain.get(name);
    if (text.isAbsent()) return {};
    if (file::Failure failure = set(name, Secret(text.text()))) return failure;
    plain.erase(name);
    return plain.flush();
}

}  // namespace rt
