#pragma once
#include <exception>
#include <set>
#include <vector>

#include "runtime/object/Object.hpp"
#include "runtime/object/Secret.hpp"
#include "runtime/value/Value.hpp"

// Uncaught errors go to an error-report service, each kind once in a run. Start-up decides whether this device takes
// part at all.

namespace kelo {

struct LogTag {
    std::string key, value;
};

struct SentryServiceSetupVO {
    rt::Secret dns;      // https://key:secret@host/project
    std::string domain;  // the origin that the service expects
    std::vector<LogTag> globalTags;

    void addTag(LogTag tag);  // in place of one with the same key
};

class SentryService : public rt::Object {
public:
    static rt::Ref<SentryService> instance;  // none: nothing is reported

    static void start(SentryServiceSetupVO setup);  // leaves the instance none when there is no usable key

    explicit SentryService(SentryServiceSetupVO setup) : sentrySetupVO(std::move(setup)) {}
    void init() override;

    SentryServiceSetupVO sentrySetupVO;

private:
    void log(const std::exception_ptr& thrown);
    void send(rt::Value event);

    std::set<std::string> _hashesLogged;
};

}  // namespace kelo
