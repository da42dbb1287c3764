#pragma once
#include "runtime/loop/Loop.hpp"
#include "runtime/net/Http.hpp"

// The app's way to fetch something over HTTP: it waits out and repeats failed loads by itself and gives up on a
// server that has fallen silent. Only the outcome is reported.

namespace kelo {

struct LoadError {
    enum class Kind { IO_ERROR, SECURITY_ERROR, TIMEOUT };  // some callers repeat a time-out themselves
    Kind kind;
    std::string text;
};

// How long a load waits for its server, and how often it is repeated.
struct Retry {
    rt::Ms patience = 15_s;                                // with a server that sends nothing more
    std::vector<rt::Ms> pauses{750_ms, 1250_ms, 2000_ms};  // before each repeat of a failed load
    bool onSilence = false;                                // repeats that, too
};

class CooldownURLLoader : public rt::Object {
public:
    static constexpr std::string_view UNIQUE_RETRY_NAME = "kelo_retry";
    static inline bool verboseLogging = false;

    CooldownURLLoader() : Object(rt::Lives::whileWaiting) {}
    void load(rt::http::Request request);

    Retry retry;  // each repeat takes its pause out; a POST that may have arrived is never repeated
    std::string uniqueRetryParameterName{UNIQUE_RETRY_NAME};  // empty: retries are not marked

    rt::Signal<CooldownURLLoader&> sigProgress, sigComplete;
    rt::Signal<LoadError> sigFailed;

    // As the retries changed it. Nothing in the app asks for it yet.
    const rt::http::Request& urlRequest() const { return _request; }
    const rt::http::Load& answer() const { return *_load; }
    const rt::Bytes& data() const { return _load->body(); }
    rt::Bytes take() { return _load->take(); }

protected:
    void onClose() override { stop(); }

private:
    void start();
    void stop();
    void completed();
    void failed(rt::http::Load& load);
    void makeUnique();
    void trace(std::string_view message) const;

    rt::http::Request _request;
    rt::Ref<rt::http::Load> _load;
    unsigned _retries = 0;
};

}  // namespace kelo
