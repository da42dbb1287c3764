#include "runtime/store/Settings.hpp"

#include "runtime/app/App.hpp"
#include "runtime/object/Log.hpp"
#include "runtime/store/StoreFile.hpp"

namespace rt {

Settings::Settings(Path file) : _file(std::move(file)) {
    Result<Value> stored = file::readMap(_file);
    if (!stored) file::giveUp(stored.error());
    _values = *stored;
}

void Settings::init() {
    app().sigSave.add(this, [this] {
        if (file::Failure failure = flush()) log(Level::warning, "Settings", failure->what());
    });
}

file::Failure Settings::flush() {
    return file::writeMap(_file, _values);
}

}  // namespace rt
