#pragma once
#include <functional>
#include <optional>

#include "runtime/value/Value.hpp"
#include "services/loads/CooldownURLLoader.hpp"

namespace kelo {

// A request for a document of the content services: machines, offers, tiers or messages, chosen for the player.
struct ContentRequest {
    std::string address;
    rt::Value player;          // what the service is told about the player; see PlayerPayload.hpp
    bool namesFormat = false;  // adds "format=json" to the address
    std::string accept = {};   // the header "Accept"; empty: none
    std::vector<Retry> retries{{5_s}, {3_s}, {4_s}, {5_s}};  // a time-out leads to the next one
    std::string parsingComplaint = "Parsing Error: ";
    std::string log = "[BaseQuarryOffersDataService] ";  // the beginning of its warnings in the log
};

// The name of a member as the service spells it: "VipInfo", or "vip_info" if it is game control.
std::string spelled(std::string_view name, bool isGameControl);

// Loads one document, once. If the server is silent it is asked again; only the final outcome is reported. The
// object stays alive while it loads, so nobody has to hold it.
class ContentLoadBase : public rt::Object {
public:
    void load();

    rt::Signal<std::string> sigError;  // either this or the subclass's sigComplete

protected:
    explicit ContentLoadBase(ContentRequest request);
    virtual void parse(std::string_view text) = 0;  // throws when the text can't be read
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
