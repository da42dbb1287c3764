#include "kit/FakeServer.hpp"

#include "runtime/amf/Envelope.hpp"

namespace kit {

using namespace rt;

namespace {

bool contains(const std::string& text, const std::string& part) {
    return text.find(part) != text.npos;
}

}  // namespace

std::string callId(const http::Request& request) {
    for (const http::Field& header : request.headers)
        if (header.name == "X-Call-Id") return header.value;
    return {};
}

FakeServer::FakeServer() : _clock(make<Clock>()) {
    loop().sigTurn.add(_clock.get(), [this] { deliver(); });
}

void FakeServer::close() {
    _waiting.clear();
    _clock = nullptr;
}

void FakeServer::on(std::string address, Handler handler) {
    _handlers.emplace_back(std::move(address), std::move(handler));
}

void FakeServer::send(const Ref<http::Load>& load, const http::Request& request) {
    log.push_back(request.address);
    auto [what, times, outcome, delay] = takeTrouble(request.address);
    _waiting.push_back({loop().runMs() + delay.count, load, answer(request), outcome});
    loop().after(_clock.get(), delay, [] {});  // a turn at that time
}

void FakeServer::cancel(http::Load& load) {
    std::erase_if(_waiting, [&](const Waiting& each) { return each.load == &load; });
}

// At the start of a turn, so that a late answer still comes before a time-out of the same moment.
void FakeServer::deliver() {
    auto earlier = [](const Waiting& a, const Waiting& b) { return a.due < b.due; };
    for (;;) {
        auto next = std::min_element(_waiting.begin(), _waiting.end(), earlier);
        if (next == _waiting.end() || next->due > loop().runMs()) return;
        Waiting waiting = std::move(*next);
        _waiting.erase(next);
        hand(waiting.answer, waiting.outcome, *waiting.load);
    }
}

void FakeServer::hand(const Answer& answer, Outcome outcome, http::Load& load) {
    if (outcome == Outcome::refused) return load.fail({.text = "refused"});
    bool cut = outcome == Outcome::cut;
    load.answered(answer.status, double(answer.body.size()), answer.location);
    load.received(asBytes(answer.body).first(answer.body.size() / (cut ? 2 : 1)));
    if (cut) return load.fail({.text = "cut short", .sent = true});
    load.ended();
}

FakeServer::Trouble FakeServer::takeTrouble(const std::string& address) {
    for (Trouble& trouble : _troubles)
        if (trouble.times > 0 && contains(address, trouble.what)) {
            --trouble.times;
            return trouble;
        }
    return {};
}

FakeServer::Answer FakeServer::answer(const http::Request& request) const {
    for (auto rule = _handlers.rbegin(); rule != _handlers.rend(); ++rule)
        if (contains(request.address, rule->first)) return rule->second(request);
    return callId(request).empty() ? Answer{.status = 404} : answerCall(request);
}

void FakeServer::onCall(std::string operation, CallHandler handler) {
    _callHandlers[std::move(operation)] = std::move(handler);
}

FakeServer::Answer FakeServer::answerCall(const http::Request& request) const {
    amf::Message call = amf::readMessage(request.body);
    Answer answer;
    if (auto handler = _callHandlers.find(call.target); handler != _callHandlers.end())
        answer.body = asText(amf::writeAnswer(amf::RESULT, Value::list({handler->second(call.body[0])})));
    else
        answer.body = asText(amf::writeAnswer(amf::FAULT, Value::map({{"code", "UnknownOperation"}})));
    return answer;
}

}  // namespace kit
