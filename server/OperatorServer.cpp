#include "server/OperatorServer.hpp"

#include <condition_variable>

#include "runtime/loop/Loop.hpp"
#include "runtime/net/LocalServer.hpp"

namespace kelo::server {

namespace {

constexpr std::size_t LARGEST_REQUEST = 1 << 20;

Request requestOf(const httplib::Request& request) {
    return {.isPost = request.method == "POST",
            .isDelete = request.method == "DELETE",
            .address = request.target,
            .host = request.get_header_value("Host"),
            .callId = request.get_header_value("X-Call-Id"),
            .body = {request.body.begin(), request.body.end()}};
}

// As much as travels in a moment, which then passes.
bool writeSlowly(const Answer& answer, std::size_t from, httplib::DataSink& to) {
    constexpr int MOMENTS = 20;  // in a second
    const std::size_t part = std::size_t(std::max(answer.bytesPerSecond / MOMENTS, 1));
    std::this_thread::sleep_for(1_s / MOMENTS);
    const auto bytes = rt::asText(answer.body).substr(from, part);
    return to.write(bytes.data(), bytes.size());
}

}  // namespace

struct OperatorServer::Serving : rt::LocalServer, std::enable_shared_from_this<Serving> {
    Serving() : LocalServer(LARGEST_REQUEST) {
        auto respond = [this](const httplib::Request& request, httplib::Response& response) {
            this->respond(request, response);
        };
        Get(".*", respond).Post(".*", respond).Delete(".*", respond);
    }
    ~Serving() override {
        end();
        finish();
    }

    void respond(const httplib::Request& received, httplib::Response& response) {
        Request request = requestOf(received);
        Answer answer = ask(request);
        if (answer.work) {
            request.worked = work(answer);
            answer = ask(request);
        }
        response.status = answer.status;
        if (!answer.bytesPerSecond)
            return response.set_content(std::string(rt::asText(answer.body)), answer.type);
        const std::size_t size = answer.body.size();
        const std::string type = answer.type;
        response.set_content_provider(
            size, type, [answer = std::move(answer)](std::size_t from, std::size_t, httplib::DataSink& to) {
                return writeSlowly(answer, from, to);
            });
    }

    Answer ask(const Request& request) {  // on the loop
        auto answer = std::make_shared<std::optional<Answer>>();
        rt::loop().post([self = shared_from_this(), request, answer] {
            std::lock_guard lock(self->mutex);
            if (self->isOver) return;
            *answer = self->rules->answerOrWork(request);
            self->changed.notify_all();
        });
        std::unique_lock lock(mutex);
        changed.wait(lock, [&] { return isOver || *answer; });
        return *answer ? std::move(**answer) : Answer{.status = 503};
    }

    std::string work(const Answer& answer) {  // one at a time, or many sign-ins would take all there is
        std::lock_guard lock(working);
        return answer.work();
    }

    void end() {
        {
            std::lock_guard lock(mutex);
            isOver = true;  // requests that still wait for the loop end here
        }
        changed.notify_all();
        stop();
    }

    Ref<Operator> rules;
    std::mutex mutex, working;
    std::condition_variable changed;
    bool isOver = false;
};

bool OperatorServer::start(int port) {
    auto serving = std::make_shared<Serving>();
    if (!serving->start(port)) return false;
    if (!rules) rules = rt::make<Operator>(_options);
    serving->rules = rules;  // Requests have waited for the loop until now.
    _serving = std::move(serving);
    return true;
}

int OperatorServer::port() const {
    return _serving ? _serving->port() : 0;
}

void OperatorServer::stop() {
    if (_serving) std::exchange(_serving, nullptr)->end();
}

}  // namespace kelo::server
