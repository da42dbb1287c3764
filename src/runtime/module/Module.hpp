#pragma once
#include <memory>
#include <vector>

#include "runtime/file/Archive.hpp"
#include "runtime/module/ModuleFile.hpp"
#include "runtime/signal/Signal.hpp"
#include "runtime/value/Value.hpp"

namespace rt {

// What the code of a slot hands out, an Object too. The app drives it by the names of its operations.
class ModuleRoot {
public:
    virtual ~ModuleRoot() = default;
    virtual Value call(std::string_view operation, const std::vector<Value>& arguments) = 0;
};

// A loaded slot, or its assets. What is made while its code runs bears its mark and ends with it.
class Module : public Object {
public:
    // Only a file that a trusted key has signed and that is what was asked for. `done` gets a Result<Ref<Module>>.
    template <class T, class F>
    static void load(T* owner, const Path& file, const ModuleAsk& ask, F done) {
        read(owner, file, ask, Callback<Result<Ref<Module>>>(owner, std::move(done)));
    }

    Value call(std::string_view operation, const std::vector<Value>& arguments = {});
    const std::shared_ptr<const Archive>& assets() const;  // whoever keeps it can read on after the end
    void unloadAndStop() { close(); }

protected:
    void onClose() override;

private:
    using Done = Callback<Result<Ref<Module>>>;
    static void read(Object* owner, const Path& file, const ModuleAsk& ask, Done done);
    static Result<Ref<Module>> start(ModuleFile& file, const ModuleAsk& ask);
    void run(const ModuleFile& file);

    Ref<ModuleRoot> _root;
    std::shared_ptr<const Archive> _assets;
};

}  // namespace rt

// The entry point of a shared object: SLOT_MODULE(CanyonRush)
#define SLOT_MODULE(Class)                                    \
    extern "C" void slotRoot(rt::Ref<rt::ModuleRoot>& root) { \
        root = rt::make<Class>();                             \
    }
