#pragma once
#include <memory>
#include <vector>

#include "runtime/file/Archive.hpp"
#include "runtime/module/ModuleFile.hpp"
#include "runtime/signal/Signal.hpp"
#include "runtime/value/Value.hpp"

namespace rt {

// The root object of a slot's code. Its class also derives from Object. The app calls its operations by name.
class ModuleRoot {
public:
    virtual ~ModuleRoot() = default;
    virtual Value call(std::string_view operation, const std::vector<Value>& arguments) = 0;
};

// The loaded code of a slot, or its loaded assets. Objects that the code creates belong to the module. They are
// closed together with it.
class Module : public Object {
public:
    // Loads a module file. It fails unless a trusted key has signed the file and the file is what `ask` wants. `done`
    // gets a Result<Ref<Module>>.
    template <class T, class F>
    static void load(T* owner, const Path& file, const ModuleAsk& ask, F done) {
        begin(owner, file, ask, Callback<Result<Ref<Module>>>(owner, std::move(done)));
    }

    Value call(std::string_view operation, const std::vector<Value>& arguments = {});
    const std::shared_ptr<const Archive>& assets() const;  // may be kept and read after close()
    void unloadAndStop() { close(); }

protected:
    void onClose() override;

private:
    using Done = Callback<Result<Ref<Module>>>;
    static void begin(Object* owner, const Path& file, const ModuleAsk& ask, Done done);
    static Result<Ref<Module>> start(ModuleFile& file, const ModuleAsk& ask);
    void run(const ModuleFile& file);

    Ref<ModuleRoot> _root;
    std::shared_ptr<const Archive> _assets;
};

}  // namespace rt

// Defines the entry point of a slot's shared object: SLOT_MODULE(CanyonRush)
#define SLOT_MODULE(Class)                                    \
    extern "C" void slotRoot(rt::Ref<rt::ModuleRoot>& root) { \
        root = rt::make<Class>();                             \
    }
