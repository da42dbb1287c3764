#pragma once
#include "common/utils/Timeout.hpp"
#include "runtime/net/Http.hpp"

// Loads something over HTTP for the app. A failed load is repeated after a pause, but not in the background; a server
// that sends nothing more ends it. Only the final outcome is reported.

namespace kelo {

struct LoadError {
    enum class Kind { IO_ERROR, SECURITY_ERROR, TIMEOUT };  // some callers repeat a time-out themselves
    Kind kind;
    std::string text;
};

// How long a load waits for its server, and how often it is repeated.
struct Retry {
    rt::Ms patience = 15_s;                                // how long the server may send nothing
    std::vector<rt::Ms> pauses{750_ms, 1250_ms, 2000_ms};  // before each repeat of a failed load
    bool onSilence = false;                                // repeats the load after such a silence, too
};

class CooldownURLLoader : public rt::Object {
public:
    static constexpr std::string_view UNIQUE_RETRY_NAME = "kelo_retry";
    static inline bool verboseLogging = false;

    CooldownURLLoader() : Object(rt::Lives::whileWaiting) {}
    void load(rt::http::Request request);

    Retry retry;  // each repeat removes its pause; a POST that may have arrived is never repeated
    // The name of a parameter that numbers the repeats, so that no cache answers them. Empty: there is none.
    std::string uniqueRetryParameterName{UNIQUE_RETRY_NAME};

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
    rt::Ref<Timeout> _pause;
    unsigned _retries = 0;
    rt::Ms _began{};  // the latest try
};

}  // namespace kelo
