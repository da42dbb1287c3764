#include "model/machines/LoadManager.hpp"

#include "common/logger/Log.hpp"
#include "model/app/ApplicationStatus.hpp"
#include "runtime/app/App.hpp"
#include "runtime/file/File.hpp"
#include "runtime/net/Address.hpp"
#include "runtime/object/Log.hpp"

namespace kelo {

using rt::Ref;

// ---- FileLoad

void FileLoad::start(rt::http::Request request) {
    _began = rt::loop().runMs();
    _writer = rt::make<rt::FileWriter>();
    _writer->sigProgress.add(this, &FileLoad::moveWhenWritten);
    _writer->sigError.add(this, [this](const rt::Error& error) { fail(unsigned(error.id), error.what()); });
    _writer->open(part());
    request.address = address;
    _load = rt::http::load(std::move(request));
    _load->sigProgress.add(this, &FileLoad::received);
    _load->sigComplete.add(this, &FileLoad::arrived);
    _load->sigFailed.add(this, &FileLoad::interrupted);
}

// Most gaps in the network are over within a minute, and so is most of the time that a server is busy or out of reach of
// its gateway (502 to 504). A long download isn't repeated as often as one that fails at once. A try that an absence may
// have cut off doesn't count.
void FileLoad::interrupted(rt::http::Load& load) {
    constexpr rt::Ms PAUSE = 4_s, LONG = 60_s;
    const rt::http::Failure failure = load.failure();
    const bool isRefused =
        (load.status() >= 400 && load.status() < 502) || failure.kind == rt::http::Failure::Kind::security;
    if (!rt::app().wasAwaySince(_began)) _patience -= std::clamp(rt::loop().runMs() - _began, PAUSE, LONG);
    if (isRefused || _patience < 0_ms) return fail(0, failure.text);
    discard();
    _pause = Timeout::after(this, PAUSE, [this] { sigRepeat.dispatch(*this); });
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
    for (const auto& known : _loads)
        if (known->address == address && known->file == file) return known;
    auto load = rt::make<FileLoad>(address, file);
    load->sigComplete.add(this, &LoadManagerProxy::ended);
    load->sigFailed.add(this, &LoadManagerProxy::ended);
    load->sigRepeat.add(this, &LoadManagerProxy::repeat);
    load->isUrgent = isUrgent;
    _loads.push_back(load);
    hurry();
    next();
    return load;
}

void LoadManagerProxy::hurry() {
    std::stable_partition(_loads.begin() + _isLoading, _loads.end(),
                          [](const auto& load) { return load->isUrgent; });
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

// Until now the others have waited, since the gap may have been theirs, too. If only this server is out of reach, those
// of other servers come first.
void LoadManagerProxy::repeat(FileLoad& load) {
    auto serverOf = [](const FileLoad& load) {
        const auto address = rt::http::Address::read(load.address);
        return address ? address->origin() : std::string();
    };
    _isLoading = false;
    std::stable_partition(_loads.begin(), _loads.end(),
                          [&](const auto& each) { return serverOf(*each) != serverOf(load); });
    hurry();
    next();
}

// Runs before the listeners of whoever asked for the file, since these may ask for the next one.
void LoadManagerProxy::ended(FileLoad& load) {
    _isLoading = _isLoading && _loads.front() != &load;
    std::erase(_loads, Ref<FileLoad>(&load));
    next();
}

void LoadManagerProxy::cancel(FileLoad& load) {
    load.discard();
    ended(load);
}

void CacheableLoadManagerProxy::resume() {
    const auto& status = core().proxy<ApplicationStatusProxy>();
    setPaused(!status.isActive || !status.signalStrength.isOnline());
}

}  // namespace kelo
