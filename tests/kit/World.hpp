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

// The world in which a test runs: a device with empty folders and scripted extensions, and servers inside the
// process. Time stands still except in run(). At its end, the world fails the test if objects are still alive,
// commands still wait, or errors were not caught. A test can expect waiting commands and errors.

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

    // `text` is a part of the message.
    void expectError(std::string text) { _expectedErrors.push_back(std::move(text)); }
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
