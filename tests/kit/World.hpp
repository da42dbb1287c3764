#pragma once
#include <gtest/gtest.h>

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "desktop/StandIns.hpp"
#include "kit/FakeApp.hpp"
#include "kit/FakeServer.hpp"
#include "kit/FreshFolders.hpp"
#include "kit/Trail.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/sound/Sound.hpp"

// The hand-turned world of a test: a device with fresh folders and scripted extensions, the servers inside the process,
// and nothing that moves until run() turns the clock. When it ends, it fails the test for objects left alive, for
// commands that still wait and for uncaught errors, unless the test expects them.

namespace kit {

class World {
    struct Device {
        FreshFolders files;
        FakeServer server;
        rt::Mixer mixer{rt::Mixer::Output::none};
        rt::Ref<FakeApp> app = rt::make<FakeApp>();
        rt::StandIns native{"https://local", 0};
    };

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
    std::set<const rt::Object*> _before;
    rt::Ref<Ear> _ear;
    std::vector<std::string> _expectedErrors;
    std::set<std::string> _expectedWaiting;
    std::unique_ptr<Device> _device;
    std::optional<Trail> _trail;  // with the environment variable TRAIL

public:
    FreshFolders& files;
    FakeServer& server;
    rt::Mixer& mixer;
    FakeApp& app;
    rt::StandIns& native;
};

}  // namespace kit
