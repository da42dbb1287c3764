#include "runtime/module/Module.hpp"

#include <dlfcn.h>
#include <sys/mman.h>

#include <map>

#include "runtime/loop/Loop.hpp"
#include "runtime/object/Log.hpp"
#include "runtime/record/Types.hpp"

namespace rt {

namespace {

constexpr std::uint64_t LARGEST = 256 << 20;

using Entry = void (*)(Ref<ModuleRoot>& root);

// Loads a module's code. It is never unloaded, because objects that outlive the module need its virtual tables and
// destructors. The same code is loaded only once.
Entry map(const ModuleFile& file) {
    static std::map<Bytes, Entry> mapped;  // by digest
    Entry& entry = mapped[file.digest];
    if (entry) return entry;

    int memory = memfd_create("module", MFD_CLOEXEC);
    Path path("/proc/self/fd/" + std::to_string(memory));
    file::Handle handle(fdopen(memory, "wb"));
    if (!handle || !file::append(handle, file.payload)) throw file::systemError(path);
    void* library = dlopen(path.c_str(), RTLD_NOW | RTLD_LOCAL);
    if (!library) fail(0, dlerror());
    // The file stays open, so that no other file gets its path: the loader takes the same path for the same library.
    handle.release();
    entry = reinterpret_cast<Entry>(dlsym(library, "slotRoot"));
    if (!entry) fail(0, "the code has no SLOT_MODULE(...)");
    return entry;
}

template <class F>
auto attempt(F function) -> Result<decltype(function())> {
    try {
        return function();
    } catch (const Error& error) { return error; } catch (const std::exception& error) {
        return Error(0, error.what());
    }
}

}  // namespace

void Module::begin(Object* owner, const Path& path, const ModuleAsk& ask, Done done) {
    auto open = [path, ask] {
        return attempt([&] { return openModule(std::move(*file::read(path, LARGEST)), ask); });
    };
    loop().work(Worker::files, owner, open, [path, ask, done](Result<ModuleFile>& file) {
        Result<Ref<Module>> module = file ? start(*file, ask) : file.error();
        if (!module) log(Level::error, "Module", path.text() + ": " + module.error().what());
        done(module);
    });
}

Result<Ref<Module>> Module::start(ModuleFile& file, const ModuleAsk& ask) {
    Result<Ref<Module>> result = attempt([&] {
        Ref<Module> module = make<Module>();
        if (ask.kind == module::CODE)
            module->run(file);
        else
            module->_assets = std::make_shared<Archive>(std::move(file.payload));
        return module;
    });
    if (!result) Inside::takeFault();  // the caller handles the error, so no module is to blame
    return result;
}

void Module::run(const ModuleFile& file) {
    Inside inside(this);
    if (file.builtin.empty()) return map(file)(_root);
    const Type* type = types().find(file.builtin);
    if (!type) fail(0, "There is no class " + file.builtin);
    _root = type->make().as<ModuleRoot>();
    if (!_root) fail(0, file.builtin + " is no slot");
}

Value Module::call(std::string_view operation, const std::vector<Value>& arguments) {
    Inside inside(this);
    return _root->call(operation, arguments);
}

const std::shared_ptr<const Archive>& Module::assets() const {
    if (!_assets) failNull();
    return _assets;
}

void Module::onClose() {
    _root = nullptr;
    _assets.reset();
    closeAllOf(*this);
}

}  // namespace rt
