#include "kit/World.hpp"

#include <iostream>

#include "runtime/core/Core.hpp"

// Options for the address sanitizer. It guesses where the graphics driver keeps its thread-local data; if it guesses
// wrong, its leak check crashes after a test that has passed, so this guess is switched off. It also keeps freed
// memory for a while to detect later uses. 16 MB instead of the usual 256 are enough for our objects, and save the
// tests a tenth of their time, since large pictures need new memory less often.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0:quarantine_size_mb=16";
}

namespace kit {

using namespace rt;

namespace {

std::string textOf(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& known) { return known.what(); } catch (...) {
        return "an error of an unknown type";
    }
}

template <class T>
std::vector<Ref<T>> open() {
    std::vector<Ref<T>> found;
    Object::each([&](Object& object) {
        if (auto* match = dynamic_cast<T*>(&object); match && !match->closed()) found.emplace_back(match);
    });
    return found;
}

std::set<const Object*> alive() {
    std::set<const Object*> all;
    Object::each([&](Object& object) { all.insert(&object); });
    return all;
}

}  // namespace

World::World()
    : _before(alive()),
      _ear(make<Ear>()),
      _device(new Device),
      files(_device->files),
      server(_device->server),
      mixer(_device->mixer),
      app(*_device->app),
      native(_device->native) {
    if (std::getenv("TRAIL")) _trail.emplace(std::cerr);
    loop.sigUncaught.add(_ear.get(), [ear = _ear.get()](const std::exception_ptr& error, Module*) {
        ear->errors.push_back(textOf(error));
    });
}

World::~World() {
    Object::freeClosed();
    checkWaiting();
    for (auto& core : open<Core>()) core->close();
    server.close();
    mixer.stopAll();
    _device.reset();
    checkErrors();
    _ear = nullptr;
    checkLeftovers();
}

void World::checkErrors() {
    for (const std::string& error : _ear->errors) {
        auto expected = std::find_if(_expectedErrors.begin(), _expectedErrors.end(),
                                     [&](auto& part) { return error.find(part) != error.npos; });
        if (expected == _expectedErrors.end())
            ADD_FAILURE() << "uncaught: " << error;
        else
            _expectedErrors.erase(expected);
    }
    for (const std::string& text : _expectedErrors) ADD_FAILURE() << "expected, but not thrown: " << text;
}

void World::checkWaiting() {
    for (auto& command : open<Command>())
        if (!_expectedWaiting.count(typeid(*command).name()))
            ADD_FAILURE() << "still waiting: " << readableName(typeid(*command).name());
}

void World::checkLeftovers() {
    Object::freeClosed();
    Object::each([this](Object& object) {
        if (!_before.count(&object)) ADD_FAILURE() << "left alive: " << readableName(typeid(object).name());
    });
}

}  // namespace kit
