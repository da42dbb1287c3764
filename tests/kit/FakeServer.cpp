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
    for (auto& each : std::exchange(_waiting, {})) each.load->close();
    _clock = nullptr;
}

void FakeServer::on(std::string address, Handler handler) {
    _handlers.emplace_back(std::move(address), std::move(handler));
}

void FakeServer::send(const Ref<http::Load>& load, const http::Request& request) {
    log.push_back(request.address);
    await({0_ms, load, answer(request), takeTrouble(request.address)});
}

void FakeServer::await(Waiting waiting) {
    waiting.due = loop().runMs() + waiting.trouble.delay;
    loop().after(_clock.get(), waiting.trouble.delay, [] {});  // makes the loop turn at that time
    _waiting.push_back(std::move(waiting));
}

void FakeServer::cancel(http::Load& load) {
    std::erase_if(_waiting, [&](const Waiting& each) { return each.load == &load; });
}

// Runs at the start of a turn of the loop, so that an answer comes before a time-out that is due at the same moment.
void FakeServer::deliver() {
    auto earlier = [](const Waiting& a, const Waiting& b) { return a.due < b.due; };
    for (;;) {
        auto next = std::min_element(_waiting.begin(), _waiting.end(), earlier);
        if (next == _waiting.end() || next->due > loop().runMs()) return;
        Waiting waiting = std::move(*next);
        _waiting.erase(next);
        hand(std::move(waiting));
    }
}

void FakeServer::hand(Waiting waiting) {
    const Answer& answer = waiting.answer;
    http::Load& load = *waiting.load;
    if (waiting.trouble.outcome == Outcome::refused) return load.fail({.text = "refused"});
    bool isCut = waiting.trouble.outcome == Outcome::cut;
    const auto size = answer.body.size(), parts = std::size_t(isCut ? 2 : waiting.trouble.parts);
    if (!waiting.part) load.answered(answer.status, double(size), answer.location);
    const auto from = size * std::size_t(waiting.part) / parts,
               to = size * std::size_t(++waiting.part) / parts;
    load.received(asBytes(answer.body).subspan(from, to - from));
    if (isCut) return load.fail({.text = "cut short", .sent = true});
    if (to == size) return load.ended();
    await(std::move(waiting));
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
