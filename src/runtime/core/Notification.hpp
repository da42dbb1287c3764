#pragma once
#include <any>
#include <optional>
#include <string_view>

namespace rt {

// The name of a notification, declared as a constant. B is the type of its body: Note<double>, Note<Ref<SlotModel>>.
// Use Note<std::optional<int>> when the body may be missing, and Note<std::any> when it may have several types.
template <class B = void>
struct Note {
    std::string_view name;
};

// A notification and its body. It can also be stored and sent later, for example when a pop-up closes.
struct Notification {
    Notification(std::string_view name, std::any body) : name(name), body(std::move(body)) {}
    Notification(const Note<>& note) : name(note.name) {}
    template <class B>
    Notification(const Note<B>& note, std::type_identity_t<B> body)
        : name(note.name), body(std::move(body)) {}

    template <class B>
    const B* find() const {
        if constexpr (std::is_same_v<B, std::any>)
            return &body;  // the caller looks at its type
        else
            return std::any_cast<B>(&body);
    }
    template <class B>
    const B& read() const {
        if (const B* found = find<B>()) return *found;
        if constexpr (requires { B(std::nullopt); })
            if (!body.has_value()) return MISSING<B>;  // sent without a body
        wrongBody(typeid(B));
    }

    std::string_view name;  // refers to the text of the constant
    std::any body;

private:
    template <class B>
    static inline const B MISSING{};
    [[noreturn]] void wrongBody(const std::type_info& expected) const;
};

}  // namespace rt
