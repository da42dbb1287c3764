#include "server/OperatorServer.hpp"

#include "runtime/loop/Loop.hpp"

namespace kelo::server {

namespace {

using rt::LocalServer;

constexpr std::size_t LARGEST_REQUEST = 1 << 20;

Request requestOf(LocalServer::Request& request) {
    return {.isPost = request.method == "POST",
            .isDelete = request.method == "DELETE",
            .address = std::move(request.address),
            .host = request.headers["host"],
            .callId = request.headers["x-call-id"],
            .body = std::move(request.body)};
}

void respond(Operator& rules, Request request, const std::weak_ptr<const void>& visitor,
             const LocalServer::Reply& reply) {
    Answer answer = rules.answerOrWork(request);
    if (!answer.work)
        return reply({.status = answer.status,
                      .type = std::move(answer.type),
                      .body = std::move(answer.body),
                      .file = std::move(answer.file),
                      .bytesPerSecond = rules.options.bytesPerSecond});
    // This worker does one job after the other. Many sign-ins at once would use up the memory.
    rt::loop().work(
        rt::Worker::heavy, &rules,
        [work = std::move(answer.work), visitor] {
            return visitor.expired() ? std::nullopt : std::optional(work());
        },
        [&rules, request, visitor, reply](std::optional<std::string>& result) mutable {
            if (!result) return;  // the visitor has left
            request.worked = std::move(result);
            respond(rules, std::move(request), visitor, reply);
        });
}

}  // namespace

bool OperatorServer::start(int port) {
    auto server = std::make_shared<LocalServer>(LARGEST_REQUEST);
    auto answerOnLoop = [this, server = std::weak_ptr(server)](LocalServer::Request request,
                                                               LocalServer::Reply reply) {
        rt::loop().post([this, server, visitor = request.visitor, request = requestOf(request),
                         reply = std::move(reply)]() mutable {
            if (!server.expired()) respond(*rules, std::move(request), visitor, reply);
        });
    };
    if (!server->start(port, answerOnLoop)) return false;
    if (!rules) rules = rt::make<Operator>(_options);
    _server = std::move(server);
    return true;
}

}  // namespace kelo::server
