#pragma once
#include <functional>
#include <optional>

#include "runtime/value/Value.hpp"
#include "services/loads/CooldownURLLoader.hpp"

namespace kelo {

// A document of the content services, which is made for the player who asks: machines, offers, tiers, messages.
struct ContentRequest {
    std::string address;
    rt::Value player;          // what the service is told of who asks; see PlayerPayload.hpp
    bool namesFormat = false;  // asks for JSON by name
    std::string accept = {};   // the kind of document, as a header
    std::string playerVariable = "player";
    std::vector<Retry> retries{{5_s}, {3_s}, {4_s}, {5_s}};  // at first, then each time the server was silent
    std::string parsingComplaint = "Parsing Error: ";
    std::string log = "BaseQuarryOffersDataService";  // opens its warnings
};

// Both services say the same, each in its own spelling: "VipInfo" and, from game control, "vip_info".
std::string spelled(std::string_view name, bool isGameControl);

// Asks for one, once. A server that falls silent is asked again; only the outcome is reported. Nobody need hold it.
class ContentLoadBase : public rt::Object {
public:
    void load();

    rt::Signal<std::string> sigError;  // either this, or the subclass's signal

protected:
    explicit ContentLoadBase(ContentRequest request);
    virtual void parse(std::string_view text) = 0;  // throws what it can't read
    virtual void announce() = 0;

private:
    void attempt();
    void completed(CooldownURLLoader& loader);
    void failed(const LoadError& error);
    void warn(const char* message) const;

    ContentRequest _content;
    rt::http::Request _request;
    rt::Ref<CooldownURLLoader> _loader;
    std::size_t _repeats = 0;
};

template <class T>
class ContentLoad final : public ContentLoadBase {
public:
    using Parser = std::function<T(std::string_view)>;
    ContentLoad(ContentRequest request, Parser parser)
        : ContentLoadBase(std::move(request)), _parser(std::move(parser)) {}

    rt::Signal<T> sigComplete;

private:
    void parse(std::string_view text) override { _document = _parser(text); }
    void announce() override { sigComplete.dispatch(*_document); }

    const Parser _parser;
    std::optional<T> _document;
};

}  // namespace kelo
