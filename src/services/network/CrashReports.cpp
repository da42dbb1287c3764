#include "services/network/CrashReports.hpp"

#include <algorithm>
#include <array>
#include <sstream>

#include "common/logger/Log.hpp"
#include "common/utils/Addresses.hpp"
#include "common/utils/Dates.hpp"
#include "runtime/file/Digest.hpp"
#include "runtime/file/Encoding.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/net/Http.hpp"
#include "runtime/value/Json.hpp"
#include "services/network/ErrorDetails.hpp"

namespace kelo {

using rt::Value;

namespace {

constexpr std::array IGNORED_CODES{3672, 3691};  // the graphics device has no memory left

// The parts of `dns`, and the address to which reports go.
struct Client {
    explicit Client(const std::string& dns) {
        MobileURI uri(dns);
        std::size_t at = uri.authority.find('@'), slash = uri.path.rfind('/');
        if (at == std::string::npos || slash == std::string::npos) return;
        std::string keys = uri.authority.substr(0, at);
        std::size_t colon = std::min(keys.find(':'), keys.size());
        key = keys.substr(0, colon);
        secret = keys.substr(std::min(colon + 1, keys.size()));
        project = uri.path.substr(slash + 1);
        store = uri.scheme + "://" + uri.authority.substr(at + 1) + uri.path.substr(0, slash) + "/api/" +
                project + "/store/";
    }
    bool isUsable() const { return !key.empty() && !project.empty(); }

    std::string key, secret, project, store;
};

// A line of a stack reads " 3# function in source:line", or " 3# function in library".
Value frameOf(const std::string& line) {
    std::size_t from = line.find("# "), in = std::min(line.rfind(" in "), line.size());
    from = from < in ? from + 2 : 0;
    const std::string place = in < line.size() ? line.substr(in + 4) : "native";
    const std::size_t colon = std::min(place.rfind(':'), place.size());
    return Value::map({{"filename", place.substr(0, colon)},
                       {"function", line.substr(from, in - from)},
                       {"lineno", std::atoi(place.c_str() + std::min(colon + 1, place.size()))}});
}

Value framesOf(const std::string& stack) {
    Value frames = Value::list();
    std::istringstream lines(stack);
    for (std::string line; std::getline(lines, line);) frames.add(frameOf(line));
    return Value::map({{"frames", frames}});
}

}  // namespace

void SentryServiceSetupVO::addTag(LogTag tag) {
    std::erase_if(globalTags, [&](const LogTag& other) { return other.key == tag.key; });
    globalTags.push_back(std::move(tag));
}

rt::Ref<SentryService> SentryService::instance;

void SentryService::start(SentryServiceSetupVO setup) {
    if (!Client(setup.dns.reveal()).isUsable())
        return logger<SentryService>().warning("No usable key for crash reports: there will be none.");
    instance = rt::make<SentryService>(std::move(setup));
}

void SentryService::init() {
    rt::loop().sigUncaught.add(this, [this](const std::exception_ptr& thrown, rt::Module*) { log(thrown); });
}

void SentryService::log(const std::exception_ptr& thrown) {
    auto error = detailsOf(thrown);
    if (!error || std::count(IGNORED_CODES.begin(), IGNORED_CODES.end(), error->code)) return;
    std::string code = std::to_string(error->code);
    std::string hash = rt::hex(rt::digestOf<rt::Md5>(rt::asBytes(error->stack + code + error->name +
                                                                 error->type + error->message)))
                           .substr(0, 8);
    if (!_hashesLogged.insert(hash).second) return;

    Value tags = Value::map({{"name", error->name}, {"type", error->type}, {"code", code}, {"hash", hash}});
    for (const LogTag& tag : sentrySetupVO.globalTags) tags.set(tag.key, tag.value);
    send(Value::map({{"message", error->message},
                     {"culprit", error->type + " " + code + " (" + hash + ")"},
                     {"sentry.interfaces.Exception",
                      Value::map({{"type", hash}, {"value", error->message}, {"module", error->type}})},
                     {"sentry.interfaces.Stacktrace", framesOf(error->stack)},
                     {"tags", tags}}));
}

void SentryService::send(Value event) {
    Client client(sentrySetupVO.dns.reveal());
    event.set("event_id", rt::newId())
        .set("timestamp", DateUtils::createISO8601Date(DateUtils::now()))
        .set("project", client.project)
        .set("level", 40)
        .set("logger", "default");
    std::string text = rt::json::write(event);
    rt::Secret signature("Sentry sentry_version=2.0, sentry_client=rivire, sentry_timestamp=" +
                         std::to_string((long long)(rt::wallMs() / 1_s)) + ", sentry_key=" + client.key +
                         ", sentry_secret=" + client.secret);
    rt::http::Request request{.address = client.store,
                              .method = rt::http::Method::post,
                              .headers = {{"Content-Type", "application/json"}, {"X-Sentry-Auth", signature}},
                              .body = rt::Bytes(text.begin(), text.end())};
    if (!sentrySetupVO.domain.empty()) request.headers.emplace_back("Origin", sentrySetupVO.domain);
    rt::http::load(std::move(request));
}

}  // namespace kelo
