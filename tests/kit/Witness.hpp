#pragma once
#include <functional>
#include <map>

#include "runtime/core/Core.hpp"

namespace kit {

// Records the notifications of a core as words that the test chooses. Call hear() before you add it to the core.
class Witness : public rt::Mediator {
public:
    Witness() : Mediator("witness") {}

    template <class B, class Words>  // a text, or a function that makes one of the body
    Witness& hear(const rt::Note<B>& note, Words words) {
        _words[note.name] = [words](const rt::Notification& notification) {
            if constexpr (std::is_constructible_v<std::string, Words>)
                return std::string(words);
            else
                return std::string(words(notification.read<B>()));
        };
        on(note, &Witness::write);
        return *this;
    }
    // The words recorded since the last call, each followed by a blank.
    std::string take() { return std::exchange(_heard, {}); }

private:
    void write(const rt::Notification& notification) {
        _heard += _words.at(notification.name)(notification) + " ";
    }
    std::map<std::string_view, std::function<std::string(const rt::Notification&)>> _words;
    std::string _heard;
};

}  // namespace kit
