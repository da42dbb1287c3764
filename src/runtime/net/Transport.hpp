#pragma once
#include "runtime/net/Http.hpp"

namespace rt::http {

// Sends single HTTP requests for Load, which handles redirects, limits and error statuses itself.
class Transport {
public:
    Transport();  // from now on, current() returns this one
    virtual ~Transport();
    Transport(const Transport&) = delete;
    static Transport* current();

    // `request` stays valid until the load has ended or is cancelled.
    virtual void send(const Ref<Load>& load, const Request& request) = 0;
    virtual void cancel(Load& load) = 0;
    virtual void forgetCookies() = 0;
};

}  // namespace rt::http
