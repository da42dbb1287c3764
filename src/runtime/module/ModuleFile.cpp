#include "runtime/module/ModuleFile.hpp"

#include <sodium/crypto_sign.h>

#include <algorithm>

#include "runtime/file/Digest.hpp"
#include "runtime/file/Encoding.hpp"
#include "runtime/value/Json.hpp"
#include "TrustedKeys.hpp"  // made by the build

namespace rt {

namespace {

[[noreturn]] void refuse(const std::string& why) {
    fail(0, "No slot module to run: " + why);
}

bool isSigned(ByteView content, ByteView signature) {
    return std::any_of(std::begin(TRUSTED_KEYS), std::end(TRUSTED_KEYS), [&](std::string_view key) {
        return crypto_sign_verify_detached(signature.data(), content.data(), content.size(),
                                           fromHex(key)->data()) == 0;
    });
}

void checkHeader(const Value& header, const ModuleAsk& ask) {
    const std::pair<const char*, Value> expected[] = {{"id", ask.id},
                                                      {"kind", ask.kind},
                                                      {"version", ask.version},
                                                      {"target", ask.target},
                                                      {"abi", module::abiOf(ask.kind)}};
    for (auto& [name, value] : expected)
        if (header[name] != value)
            refuse(std::string("its ") + name + " is " + header[name].printed() + ", not " + value.printed());
}

}  // namespace

ModuleFile openModule(Bytes content, const ModuleAsk& ask) {
    constexpr std::size_t START = module::MARK.size() + module::LENGTH_SIZE;
    if (content.size() < START || !asText(content).starts_with(module::MARK)) refuse("it is none");
    std::size_t length = 0;
    for (std::size_t i = module::MARK.size(); i < START; ++i) length = length << 8 | content[i];
    if (length > module::LONGEST_HEADER || content.size() < START + length + crypto_sign_BYTES)
        refuse("its header is damaged");

    ByteView all = content, sealed = all.first(START + length),
             payload = all.subspan(sealed.size() + crypto_sign_BYTES);
    if (!isSigned(sealed, all.subspan(sealed.size(), crypto_sign_BYTES)))
        refuse("nobody trusted has signed it");

    Value header = json::parse(asText(sealed.subspan(START)));
    checkHeader(header, ask);
    if (header["size"].toReal() != double(payload.size())) refuse("its size is wrong");
    Bytes digest = digestOf<Sha256>(payload);
    if (fromHex(header["sha256"].text()) != digest) refuse("its payload is damaged");

    content.erase(content.begin(), content.end() - std::ptrdiff_t(payload.size()));
    return {header["builtin"].text(), std::move(digest), std::move(content)};
}

}  // namespace rt
