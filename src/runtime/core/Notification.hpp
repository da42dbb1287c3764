#pragma once
#include <any>
#include <optional>
#include <string_view>

namespace rt {

// The name of a notification, a constant. B is the body as it travels: Note<double>, Note<Ref<SlotModel>>;
// Note<std::optional<int>> where it may be missing, Note<std::any> where several kinds arrive.
template <class B = void>
struct Note {
    std::string_view name;
};

// One message, also kept as data: close notifications, start-up items.
struct Notification {
    Notification(std::string_view name, std::any body) : name(name), body(std::move(body)) {}
    Notification(const Note<>& note) : name(note.name) {}
    template <class B>
    Notification(const Note<B>& note, std::type_identity_t<B> body)
        : name(note.name), body(std::move(body)) {}

    template <class B>
    const B* find() const {
        if constexpr (std::is_same_v<B, std::any>)
            return &body;  // of several kinds
        else
            return std::any_cast<B>(&body);
    }
    template <class B>
    const B& read() const {
        if (const B* found = find<B>()) return *found;
        if constexpr (requires { B(std::nullopt); })
            if (!body.has_value()) return MISSING<B>;  // sent by its name alone
        wrongBody(typeid(B));
    }

    std::string_view name;  // of the constant
    std::any body;

private:
    template <class B>
    static inline const B MISSING{};
    [[noreturn]] void wrongBody(const std::type_info& expected) const;
};

}  // namespace rt
