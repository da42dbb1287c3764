#pragma once
#include <array>
#include <optional>
#include <string_view>

// For enumerations whose members have names in files or in messages of the servers. Declare the names beside the
// enumeration, in the order of its members; valueOf() and fromValue() then convert between the two:
//
//     enum class DeviceOS { IOS, ANDROID };
//     constexpr auto textsOf(DeviceOS) { return Texts{"ios", "android"}; }

namespace kelo {

template <std::size_t N>
struct Texts : std::array<std::string_view, N> {};
template <class... T>
Texts(T...) -> Texts<sizeof...(T)>;

template <class E>
constexpr std::string_view valueOf(E member) {
    return textsOf(member)[std::size_t(member)];
}

template <class E>
constexpr std::optional<E> fromValue(std::string_view text) {
    constexpr auto texts = textsOf(E());
    for (std::size_t i = 0; i < texts.size(); ++i)
        if (texts[i] == text) return E(i);
    return {};
}

}  // namespace kelo
