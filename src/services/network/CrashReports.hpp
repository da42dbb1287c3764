#pragma once
#include <exception>
#include <set>
#include <vector>

#include "runtime/object/Object.hpp"
#include "runtime/object/Secret.hpp"
#include "runtime/value/Value.hpp"

// Reports uncaught errors to an error-report service, equal errors only once per run. The start-up decides whether
// this device sends reports at all.

namespace kelo {

struct LogTag {
    std::string key, value;
};

struct SentryServiceSetupVO {
    rt::Secret dns;      // https://key:secret@host/project
    std::string domain;  // the origin that the service expects
    std::vector<LogTag> globalTags;

    void addTag(LogTag tag);  // replaces a tag with the same key
};

class SentryService : public rt::Object {
public:
    static rt::Ref<SentryService> instance;  // null: nothing is reported

    static void start(SentryServiceSetupVO setup);  // the instance stays null when `dns` is not usable

    explicit SentryService(SentryServiceSetupVO setup) : sentrySetupVO(std::move(setup)) {}
    void init() override;

    SentryServiceSetupVO sentrySetupVO;

private:
    void log(const std::exception_ptr& thrown);
    void send(rt::Value event);

    std::set<std::string> _hashesLogged;
};

}  // namespace kelo
