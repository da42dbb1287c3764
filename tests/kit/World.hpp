#pragma once
#include <gtest/gtest.h>

#include <set>
#include <string>
#include <vector>

#include "runtime/loop/Loop.hpp"

// The hand-turned world of a test: nothing moves until run() turns the clock. When it ends, it fails the test for
// objects left alive, for commands that still wait and for uncaught errors, unless the test expects them.

namespace kit {

class World {
public:
    World();
    ~World();

    void run(rt::Ms time) { loop.run(time); }

    void expectError(std::string text) { _expectedErrors.push_back(std::move(text)); }  // a part of it
    template <class C>
    void expectWaiting() {
        _expectedWaiting.insert(typeid(C).name());
    }

    rt::Loop loop{rt::Loop::Clock::byHand};

private:
    void checkErrors();
    void checkWaiting();
    void checkLeftovers();

    struct Ear : rt::Object {
        std::vector<std::string> errors;
    };
    rt::Ref<Ear> _ear;
    std::set<const rt::Object*> _before;
    std::vector<std::string> _expectedErrors;
    std::set<std::string> _expectedWaiting;
};

}  // namespace kit
