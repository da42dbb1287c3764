#include "model/machines/LoadManager.hpp"

#include "common/logger/Log.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "runtime/file/File.hpp"
#include "runtime/object/Log.hpp"

namespace kelo {

using rt::Ref;

// ---- FileLoad

void FileLoad::start(rt::http::Request request) {
    _writer = rt::make<rt::FileWriter>();
    _writer->sigProgress.add(this, &FileLoad::moveWhenWritten);
    _writer->sigError.add(this, [this](const rt::Error& error) { fail(unsigned(error.id), error.what()); });
    _writer->open(part());
    request.address = address;
    _load = rt::http::load(std::move(request));
    _load->sigProgress.add(this, &FileLoad::received);
    _load->sigComplete.add(this, &FileLoad::arrived);
    _load->sigFailed.add(this, [this](rt::http::Load& load) { fail(0, load.failure().text); });
}

void FileLoad::received(rt::http::Load& load) {
    _writer->write(load.take());
    if (load.total() > 0) progress = std::min(100, int(load.loaded() / load.total() * 100));
    sigProgress.dispatch(*this);
}

void FileLoad::arrived(rt::http::Load& load) {
    _hasArrived = true;
    if (!load.body().empty()) return _writer->write(load.take());
    moveWhenWritten();
}

void FileLoad::moveWhenWritten() {
    if (!_hasArrived || _writer->pending()) return;
    stop();
    if (auto failure = rt::file::move(part(), file)) return fail(unsigned(failure->id), failure->what());
    progress = 100;
    sigComplete.dispatch(*this);
}

void FileLoad::fail(unsigned code, const std::string& text) {
    discard();
    error = rt::make<Q9Error>(code, text);
    logger<FileLoad>().error("Load failed [Url: " + rt::quoted(address) + ", Error: " + error->toString() +
                             "]");
    sigFailed.dispatch(*this);
}

void FileLoad::discard() {
    stop();
    rt::file::remove(part());
}

void FileLoad::stop() {
    endAll();
    if (_load) std::exchange(_load, nullptr)->close();
    if (_writer) std::exchange(_writer, nullptr)->close();
}

// ---- LoadManagerProxy

Ref<FileLoad> LoadManagerProxy::find(std::string_view address) const {
    for (const auto& load : _loads)
        if (load->address == address) return load;
    return {};
}

Ref<FileLoad> LoadManagerProxy::load(const std::string& address, const rt::Path& file, bool isUrgent) {
    if (auto known = find(address)) return known;
    auto load = rt::make<FileLoad>(address, file);
    load->sigComplete.add(this, &LoadManagerProxy::ended);
    load->sigFailed.add(this, &LoadManagerProxy::ended);
    _loads.insert(isUrgent ? _loads.begin() + _isLoading : _loads.end(), load);
    next();
    return load;
}

void LoadManagerProxy::setPaused(bool paused) {
    _isPaused = paused;
    sigPaused.dispatch(paused);
    next();
}

void LoadManagerProxy::next() {
    if (_isPaused || _isLoading || _loads.empty()) return;
    _isLoading = true;
    _loads.front()->start(_request);
}

// Runs before the listeners of whoever asked for the file, since these may ask for the next one.
void LoadManagerProxy::ended(FileLoad& load) {
    _isLoading = _isLoading && _loads.front() != &load;
    std::erase(_loads, Ref<FileLoad>(&load));
    next();
}

void LoadManagerProxy::cancel(const FileLoad& load) {
    Ref<FileLoad> held = find(load.address);
    if (!held) return;
    held->discard();
    ended(*held);
}

void CacheableLoadManagerProxy::resume() {
    const auto& status = core().proxy<ApplicationStatusProxy>();
    setPaused(!status.isActive || !status.signalStrength.isOnline());
}

}  // namespace kelo
