#include "desktop/ToolsStandIn.hpp"

#include <cstdio>

#include "desktop/PictureCutter.hpp"
#include "runtime/app/App.hpp"
#include "runtime/display/Picture.hpp"
#include "runtime/file/Archive.hpp"
#include "runtime/file/Digest.hpp"
#include "runtime/file/Encoding.hpp"
#include "runtime/file/Folders.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/net/Address.hpp"
#include "runtime/object/Log.hpp"
#include "runtime/record/Types.hpp"
#include "runtime/store/DeviceId.hpp"
#include "runtime/value/Json.hpp"

namespace rt {

namespace {

using Status = NativeHalf::Status;

constexpr std::string_view EXTENSION = "com.hollin.android.tools.ext";

// Levels and codes all start alike. A `code` that doesn't begin with "CODE_" is data and stays as it is.
Status say(std::string_view level, std::string_view code = {}) {
    const std::string common = "com.hollin.android.ext.tools.";
    return {common + std::string(level), (code.starts_with("CODE_") ? common : "") + std::string(code)};
}

// Creates a record of a class that the app has named. Null when there is no such class or no data.
Value made(const Value& className, const Value& members) {
    const Type* type = types().find(className.text());
    if (!type || members.isNone()) return nullptr;
    Ref<Object> record = type->make();
    fill(*record, members);
    return record;
}

bool isTablet(double inches) {
    constexpr double SMALLEST_TABLET = 6.5;
    const DeviceProfile& device = app().device;
    double diagonal = std::hypot(device.size.width, device.size.height) / device.dotsPerInch;
    return diagonal >= (inches > 0 ? inches : SMALLEST_TABLET);
}

std::string originOf(const std::string& address) {
    auto read = http::Address::read(address);
    return read ? read->origin() : std::string();
}

// ---- Pictures

PictureCut readCut(const Value& cut) {
    Value area = memberOf(cut, "rect");
    auto side = [&](const char* name) { return memberOf(area, name).toReal(); };
    return {.area = {side("x"), side("y"), side("width"), side("height")},
            .cornerRadius = double(memberOf(cut, "cornerRadius").toInt()),
            .scale = memberOf(cut, "scale").toReal(),
            .file = memberOf(cut, "filePath").text()};
}

Status cutPictures(const Path& source, const std::vector<PictureCut>& cuts, bool removeSource) {
    Pixels picture = decodePicture(*file::read(source));
    std::vector<Bytes> results;
    for (const PictureCut& each : cuts) results.push_back(encodePicture(cut(picture, each)));
    for (std::size_t i = 0; i < cuts.size(); ++i) {
        if (!file::write(Path(cuts[i].file), results[i])) continue;
        for (const PictureCut& each : cuts) file::remove(Path(each.file));
        return say("LEVEL_PROCESS_IMAGES_ERROR", "CODE_PROCESS_IMAGES_FAILED_TO_WRITE_TO_DISK");
    }
    if (removeSource) file::remove(source);
    return say("LEVEL_PROCESS_IMAGES_SUCCESS");
}

}  // namespace

ToolsStandIn::ToolsStandIn()
    : NativeHalf(EXTENSION), _preferences(make<Settings>(folders().storage / "preferences")) {
    addFacts();
    addFiles();
    addHandOffs();
    addWebView();
}

void ToolsStandIn::addFacts() {
    const Value constants = Value::map({{"MODEL", "Desk Phone"},
                                        {"PRODUCT", "desk"},
                                        {"MANUFACTURER", app().device.manufacturer},
                                        {"ANDROID_VERSION", "30"}});
    on("misc.build.constants",
       [constants](const Value& arguments) { return constants[arguments[0].text()]; });
    answer("id.platform", "GOOGLE_PLAY_STORE");
    answer("id.account.google.all", nullptr);
    answer("id.store.url", nullptr);
    for (const char* function : {"id.built_in.uuid", "id.self_generated"})
        on(function, [](const Value&) { return storedDeviceId(); });
    for (const char* function : {"id.advertiser.info", "id.amazon.advertiser.info"})
        on(function, [](const Value&) {
            Value info = Value::map({{"id", storedDeviceId()}, {"limitAdTracking", false}});
            report(EXTENSION, say("LEVEL_ADVERTISER_INFO_SUCCESS", json::write(info)));
        });

    answer("misc.locale.country", "US");
    answer("misc.locale.language", "en");
    answer("misc.self.is_device_locked", false);
    on("misc.graphic.is_tablet", [](const Value& arguments) { return isTablet(arguments[0].toReal()); });
    on("misc.graphic.dpi", [](const Value& arguments) {
        double density = app().device.dotsPerInch;
        return made(arguments[0], Value::map({{"xdpi", density}, {"ydpi", density}}));
    });
    answer("misc.immersive.supported", false);
    answer("misc.immersive.current.state", false);
    answer("misc.immersive.width", int(app().device.size.width));
    answer("misc.immersive.height", int(app().device.size.height));
    answer("misc.immersive.immersive");
    answer("misc.immersive.reset");
    answer("misc.network.signal.strength", {}, {say("LEVEL_SIGNAL_STRENGTH_WIFI", "4")});

    on("misc.info.launch.read", [this](const Value& arguments) { return made(arguments[0], launched); });
    on("misc.info.install.read", [this](const Value& arguments) { return made(arguments[0], installed); });
    on("misc.info.launch.clean", [this](const Value&) { return launched = {}; });
    on("misc.info.install.clean", [this](const Value&) { return installed = {}; });
}

// Runs a long job on a worker thread. It reports exactly one final status: callers take the next one for theirs.
template <class Job>
void ToolsStandIn::later(const Status& failure, Job job) {
    struct Outcome {
        Status status;
        std::string reason = {};
    };
    auto guarded = [job, failure]() -> Outcome {
        try {
            return {job()};
        } catch (const std::exception& error) { return {failure, error.what()}; }
    };
    loop().work(Worker::heavy, this, guarded, [](const Outcome& outcome) {
        if (!outcome.reason.empty()) log(Level::warning, "Tools", outcome.reason);
        report(EXTENSION, outcome.status);
    });
}

void ToolsStandIn::addFiles() {
    on("file.unzip", [this](const Value& arguments) {
        later(say("LEVEL_UNZIP_ERROR", "CODE_UNZIP_ERROR"),
              [archive = arguments[0].text(), folder = arguments[1].text()] {
                  auto progress = [tenths = 0](double part) mutable {
                      if (int(part * 10) == std::exchange(tenths, int(part * 10))) return;
                      report(EXTENSION, say("LEVEL_UNZIP_SUCCESS", "CODE_UNZIP_IN_PROGRESS"));
                  };
                  if (file::Failure failure = file::unzip(Path(archive), Path(folder), progress))
                      throw *failure;
                  return say("LEVEL_UNZIP_SUCCESS", folder);  // by which callers recognize theirs
              });
    });
    on("misc.sha1.validate", [](const Value& arguments) {
        Result<Bytes> digest = digestOf<Sha1>(Path(arguments[1].text()));
        return digest && fromHex(arguments[0].text()) == *digest;
    });
    on("misc.sha1.digest.validate", [this](const Value& arguments) {
        later(say("LEVEL_CHECKSUM_DIGEST_INVALID"), [list = arguments[0].text(), root = arguments[1].text()] {
            if (file::Failure failure = file::checkDigests(Path(list), Path(root))) throw *failure;
            return say("LEVEL_CHECKSUM_DIGEST_VALID");
        });
    });
    on("image.process.lobby", [this](const Value& arguments) {
        std::vector<PictureCut> cuts;
        for (const Value& each : arguments[1].items()) cuts.push_back(readCut(each));
        later(say("LEVEL_PROCESS_IMAGES_ERROR", "CODE_PROCESS_IMAGES_NO_SOURCE"),
              [source = arguments[0].text(), cuts, removeSource = arguments[2].truthy()] {
                  return cutPictures(Path(source), cuts, removeSource);
              });
    });
}

void ToolsStandIn::addHandOffs() {
    on("log", [](const Value& arguments) {
        const std::string level = arguments[0].printed();  // such as LEVEL_ERROR
        printLine(level.substr(level.find('_') + 1), arguments[1].printed(), arguments[2].printed());
    });
    on("toast", [](const Value& arguments) { log(Level::info, "Toast", arguments[0].printed()); });
    on("misc.clipboard.copy", [](const Value& arguments) { app().setClipboard(arguments[0].text()); });
    on("misc.prefs.write", [this](const Value& arguments) {
        Value pairs = arguments[2];
        for (std::size_t i = 1; i < pairs.size(); i += 2) _preferences->set(pairs[i - 1].text(), pairs[i]);
        if (file::Failure failure = _preferences->flush()) log(Level::warning, "Tools", failure->what());
    });
    on("misc.prefs.read", [this](const Value& arguments) { return _preferences->get(arguments[2].text()); });
    answer("cm.register", {}, {say("LEVEL_CLOUD_MESSAGING_REGISTRATION_ID", "desk")});
    answer("misc.send.sms", {}, {say("LEVEL_SEND_SMS", "CODE_SEND_SMS_NO_APPLICATION")});
    answer("misc.send.email", {}, {say("LEVEL_SEND_EMAIL", "CODE_SEND_EMAIL_NO_APPLICATION")});
    answer("misc.rate.try", {}, {say("LEVEL_RATING_CURRENT_COUNT", "1")});
    for (const char* function :
         {"misc.rate.reset", "misc.self.restart", "dialog.progress", "notify.test", "notify.repeat"})
        answer(function);
}

// ---- The web view

void ToolsStandIn::addWebView() {
    for (const char* function : {"web.open.hollinlogin", "web.open.tessel"})
        on(function, [this](const Value& arguments) {
            webView = {.origin = originOf(arguments[0].text()),
                       .monitoredScheme = arguments[1].text(),
                       .viewPort = arguments[2]};
            navigate(arguments[0].text());
        });
    on("web.close", [this](const Value&) { webView.reset(); });
    on("web.load.url", [this](const Value& arguments) {
        const std::string address = arguments[0].text();
        if (webView && address.starts_with("javascript:")) return webView->scripts.push_back(address);
        navigate(address);
    });
    on("web.get.url", [this](const Value&) -> Value {
        if (webView && !webView->visited.empty()) return webView->visited.back();
        return nullptr;
    });
    on("web.set.viewport", [this](const Value& arguments) {
        if (webView) webView->viewPort = arguments[0];
    });
    on("web.get.viewport", [this](const Value&) { return webView ? webView->viewPort : nullptr; });
    on("web.get.isbackenabled", [this](const Value&) { return webView && webView->visited.size() > 1; });
    on("web.back", [this](const Value&) {
        if (!webView || webView->visited.size() < 2) return;
        webView->visited.pop_back();
        std::string previous = webView->visited.back();
        webView->visited.pop_back();
        navigate(previous);
    });
}

void ToolsStandIn::navigate(const std::string& address) {
    if (!webView) return;
    const std::string& scheme = webView->monitoredScheme;
    if (!scheme.empty() && address.starts_with(scheme))
        return status("WebViewEventLevels.onMonitoredScheme", address);
    if (originOf(address) != webView->origin)
        return status("WebViewEventLevels.onError", "The page may not lead to " + address);
    webView->visited.push_back(address);
    status("WebViewEventLevels.onPageStarted", address);
    status("WebViewEventLevels.onPageFinished", address);
}

}  // namespace rt
