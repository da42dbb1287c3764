/*
 * Sends each call as an HTTP POST in AMF and turns the outcome into answered() or failed() of the
 * Responder. A complete response goes through hand(), which tells a result from a fault that the
 * server reports; for a failed load, the fault is made here. While the call runs, the responder's
 * `_load` refers to it, so that giveUp() can cancel it.
 */
#include "runtime/net/Remoting.hpp"

#include "runtime/amf/Envelope.hpp"

namespace rt {

namespace {

Value faultOf(const std::string& description, std::string_view details) {
    return Value::map({{"code", Remoting::CALL_FAILED},
                       {"description", description},
                       {"details", details},
                       {"level", "error"}});
}

std::string_view detailsOf(const http::Failure& failure) {
    if (failure.kind == http::Failure::Kind::silence) return Remoting::SILENCE;
    return failure.sent ? "sent" : "not sent";
}

void hand(const Bytes& envelope, Responder& responder) {
    amf::Message answer;
    // Only the parsing is inside the try, so an Error thrown by the responder isn't mistaken for a
    // damaged answer.
    try {
        answer = amf::readMessage(envelope);
    } catch (const Error& error) {
        return responder.failed(faultOf(error.what(), Remoting::UNREADABLE_ANSWER));
    }
    if (answer.target == amf::RESULT)
        responder.answered(answer.body);
    else
        responder.failed(answer.body);
}

}  // namespace

void Responder::giveUp() {
    if (Ref<http::Load> load = std::exchange(_load, nullptr)) load->close();
}

void Remoting::call(std::string_view operation, const Value& argument, Ref<Responder> responder,
                    std::string id, Ms patience) {
    Ref<http::Load> load =
        http::load({.address = _gateway,
                    .method = http::Method::post,
                    .headers = {{"Content-Type", "application/x-amf"}, {"X-Call-Id", std::move(id)}},
                    .body = amf::writeCall(operation, argument),
                    .secretBody = true,  // the argument contains the session
                    .patience = patience});
    responder->_load = load;
    load->sigComplete.once(this, [responder](http::Load& load) {
        // Cleared before the callback, or it would wipe out the load of a new call that the
        // responder starts there.
        responder->_load = nullptr;
        hand(load.body(), *responder);
    });
    load->sigFailed.once(this, [responder](http::Load& load) {
        responder->_load = nullptr;
        const http::Failure& failure = load.failure();
        responder->failed(faultOf(failure.text, detailsOf(failure)));
    });
}

}  // namespace rt
