#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "runtime/loop/Loop.hpp"
#include "runtime/net/Transport.hpp"
#include "runtime/value/Value.hpp"

namespace kit {

std::string callId(const rt::http::Request& request);  // empty if it is not a remoting call

// Stands in for all servers in a test. It runs inside the test's process and on the test's clock.
class FakeServer final : public rt::http::Transport {
public:
    struct Answer {
        int status = 200;
        std::string body = {};
        std::string location = {};
    };
    using Handler = std::function<Answer(const rt::http::Request&)>;

    FakeServer();
    ~FakeServer() override { close(); }
    void close();  // drops the requests that still wait for an answer

    // Answers requests whose address contains this text. If several handlers match, the latest one is used.
    void on(std::string address, Handler handler);

    // Answers remoting calls of an operation: server.onCall("GetProfile", [](auto& request) { ... })
    using CallHandler = std::function<rt::Value(const rt::Value& request)>;
    void onCall(std::string operation, CallHandler handler);

    // Makes trouble for the next requests whose address contains `what`.
    static constexpr int ALWAYS = 1'000'000;
    void refuse(std::string what, int times = 1) { _troubles.push_back({what, times, Outcome::refused}); }
    void cutShort(std::string what, int times = 1) { _troubles.push_back({what, times, Outcome::cut}); }
    void delay(std::string what, rt::Ms by, int times = 1) {
        _troubles.push_back({what, times, Outcome::answered, by});
    }
    void answerInParts(std::string what, int parts, rt::Ms each, int times = 1) {
        _troubles.push_back({what, times, Outcome::answered, each, parts});
    }
    void staySilent(std::string what, int times = 1) { delay(what, rt::Ms(rt::Hub::LAST), times); }
    void mend() { _troubles.clear(); }

    std::vector<std::string> log;  // the addresses of all requests
    int cookiesForgotten = 0;      // how often the app has deleted them

    void send(const rt::Ref<rt::http::Load>& load, const rt::http::Request& request) override;
    void cancel(rt::http::Load& load) override;
    void forgetCookies() override { ++cookiesForgotten; }

private:
    enum class Outcome { answered, refused, cut };
    struct Trouble {
        std::string what;
        int times = 0;
        Outcome outcome = Outcome::answered;
        rt::Ms delay = {};
        int parts = 1;  // the answer comes in so many parts, each after the delay
    };
    struct Waiting {
        rt::Ms due;
        rt::Ref<rt::http::Load> load;
        Answer answer;
        Trouble trouble;
        int part = 0;
    };
    struct Clock : rt::Object {};

    Trouble takeTrouble(const std::string& address);
    Answer answer(const rt::http::Request& request) const;
    Answer answerCall(const rt::http::Request& request) const;
    void deliver();
    void await(Waiting waiting);
    void hand(Waiting waiting);

    rt::Ref<Clock> _clock;
    std::vector<Waiting> _waiting;
    std::vector<std::pair<std::string, Handler>> _handlers;
    std::map<std::string, CallHandler> _callHandlers;
    std::vector<Trouble> _troubles;
};

}  // namespace kit
