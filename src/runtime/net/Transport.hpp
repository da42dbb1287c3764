#pragma once
#include "runtime/net/Http.hpp"

namespace rt::http {

// What carries single requests. The rules (redirects, limits, error statuses) are the load's own.
class Transport {
public:
    Transport();  // from now on the one in use
    virtual ~Transport();
    Transport(const Transport&) = delete;
    static Transport* current();

    // The request stays where it is until the load has ended or is cancelled.
    virtual void send(const Ref<Load>& load, const Request& request) = 0;
    virtual void cancel(Load& load) = 0;
    virtual void forgetCookies() = 0;
};

}  // namespace rt::http
