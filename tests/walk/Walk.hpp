#pragma once
#include "features/slot/SlotInTheApp.hpp"

// Proves that one gesture has one effect: it taps each button of a place once in one copy of the world and several times
// in another, and compares what both have come to. It finds the buttons by itself.
class Walk : public SlotInTheApp {
protected:
    struct Place {
        const char* name;
        std::function<void()> open = {};  // nothing: it is where the app is now
    };

    Walk() : SlotInTheApp("canyonrush") {}
    void visit(const std::vector<Place>& places);

    // Ways to a place.
    auto tap(std::vector<const char*> buttons) {
        return [=, this] {
            for (const char* button : buttons) {
                awaitSight(button);
                screen.tap(button);
            }
        };
    }
    template <class B, class... Body>
    static auto send(const rt::Note<B>& note, Body... body) {
        return [=] { kelo::lobby().send(note, body...); };
    }

private:
    struct Button {
        rt::Ref<rt::Node> node;
        rt::Point at, slip{};  // how a finger slips between two taps without reaching another button
        std::string name() const;
    };
    rt::Node* listenerAt(rt::Point at);
    rt::Point slipFrom(rt::Point at);
    std::vector<Button> buttons();
    std::vector<Button> newButtons();
    std::string tryEach(const std::vector<Button>& buttons);
    std::string outcome(const Button& button, const std::vector<rt::Ms>& taps, bool onlyFirst = false);
    void listen(std::string& story);

    std::vector<Button> _known;
};
