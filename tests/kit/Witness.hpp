#pragma once
#include <functional>
#include <map>

#include "runtime/core/Core.hpp"

namespace kit {

// Writes down what a core announces, in the words of its test. Says what it hears before it is added to the core.
class Witness : public rt::Mediator {
public:
    Witness() : Mediator("witness") {}

    template <class B, class Words>  // a text, or a function from the body to one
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
    // All since the last time, each followed by a blank.
    std::string take() { return std::exchange(_heard, {}); }

private:
    void write(const rt::Notification& notification) {
        _heard += _words.at(notification.name)(notification) + " ";
    }
    std::map<std::string_view, std::function<std::string(const rt::Notification&)>> _words;
    std::string _heard;
};

}  // namespace kit
