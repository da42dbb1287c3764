#pragma once
#include "kit/FakeServer.hpp"
#include "server/Operator.hpp"

namespace kit {

// Answers a request as the operator's server would. Programs that use this must link the target `server`.
inline FakeServer::Answer answerBy(kelo::server::Operator& rules, const rt::http::Request& request) {
    const std::size_t host = request.address.find("://") + 3, path = request.address.find('/', host);
    auto answer = rules.answer({.isPost = request.method == rt::http::Method::post,
                                .isDelete = request.method == rt::http::Method::remove,
                                .address = request.address.substr(path),
                                .host = request.address.substr(host, path - host),
                                .callId = callId(request),
                                .body = request.body});
    return {.status = answer.status, .body = std::string(rt::asText(answer.body))};
}

}  // namespace kit
