/*
 * Takes an HTTP request through its states between the app and a Transport. init() checks and
 * sends it; the transport then calls answered(), received() and ended() or fail(), which move
 * _state along and post signals to the loop. A redirect sends the same Load again with a changed
 * request. ended() and fail() both swap _state to over and report only if it wasn't over before,
 * so the first outcome counts.
 */
#include "runtime/net/Http.hpp"

#include "runtime/net/Address.hpp"
#include "runtime/net/Transport.hpp"
#include "runtime/object/Log.hpp"

namespace rt::http {

namespace {

constexpr int MOST_REDIRECTS = 5;

bool isRedirect(int status) {
    return status == 301 || status == 302 || status == 303 || status == 307 || status == 308;
}

bool breaksLine(const Field& header) {
    // The explicit length makes the null character part of the set; a view of the bare literal
    // would stop before it.
    constexpr std::string_view BREAKS("\r\n\0", 3);
    return (header.name + header.value).find_first_of(BREAKS) != std::string::npos;
}

// Fields a = "1" and b = "x y" become "a=1&b=x%20y".
std::string encoded(const std::vector<Field>& variables) {
    std::string text;
    for (const Field& variable : variables)
        text +=
            (text.empty() ? "" : "&") + percentEncoded(variable.name) + "=" + percentEncoded(variable.value);
    return text;
}

bool holdsSecret(const std::vector<Field>& fields) {
    return std::any_of(fields.begin(), fields.end(), [](const Field& field) { return field.secret; });
}

// Moves the variables into the body of a POST, or else into the address.
void placeVariables(Request& request) {
    if (request.variables.empty()) return;
    const std::vector<Field> variables = std::exchange(request.variables, {});
    std::string text = encoded(variables);
    if (request.method == Method::post) {
        request.secretBody = holdsSecret(variables);
        request.headers.emplace_back("Content-Type", "application/x-www-form-urlencoded");
        request.body.assign(text.begin(), text.end());
        return;
    }
    // The variables go behind an existing query but before a fragment: "/a?x=1#top" with y=2
    // becomes "/a?x=1&y=2#top". A question mark after the # belongs to the fragment and doesn't
    // count.
    std::size_t end = std::min(request.address.find('#'), request.address.size());
    request.address.insert(end, (request.address.find('?') < end ? "&" : "?") + text);
}

Transport* s_transport = nullptr;

}  // namespace

// ---- Transport

Transport::Transport() {
    s_transport = this;
}

Transport::~Transport() {
    // A newer transport may have taken over already, and must stay current when an older one goes.
    if (s_transport == this) s_transport = nullptr;
}

Transport* Transport::current() {
    return s_transport;
}

// ---- Load

Ref<Load> load(Request request) {
    return make<Load>(std::move(request));
}

void forgetCookies() {
    if (s_transport) s_transport->forgetCookies();
}

Load::Load(Request request) : _request(std::move(request)) {}

void Load::init() {
    // Must come before placeVariables(), which empties the variables and with them their secret
    // marks. The result also holds for every later send() after a redirect.
    _secret = _request.secretBody || holdsSecret(_request.headers) || holdsSecret(_request.variables);
    placeVariables(_request);
    send();
}

void Load::send() {
    auto address = Address::read(_request.address);
    if (!address || (address->scheme != "http" && address->scheme != "https"))
        return refuse("Not a web address: " + quoted(_request.address));
    if (std::any_of(_request.headers.begin(), _request.headers.end(), breaksLine))
        return refuse("A header with a line break, for " + quoted(_request.address));
    if (_secret && address->scheme == "http" && !address->loopback())
        return refuse("Secrets are not sent in the clear: " + quoted(_request.address));
    if (!s_transport) return fail({.text = "There is no network"});
    _request.address = address->text;
    _state = State::waiting;
    // The timer runs before the transport has the request, so a transport that never answers still
    // leads to a failure.
    awaitMore();
    s_transport->send(Ref<Load>(this), _request);
}

void Load::awaitMore() {
    // Replacing the timer makes the patience count from the last restart, not from the start of
    // the request, so a long download may take longer than that in total.
    end(_timeout);
    _timeout = loop().after(this, _request.patience, [this] {
        // Failing first sets the state to over, so a failure that the transport reports because of
        // the cancel is ignored.
        fail({Failure::Kind::silence, "Request to " + quoted(_request.address) + " timed out", true});
        if (s_transport) s_transport->cancel(*this);
    });
}

void Load::answered(int status, double total, const std::string& location) {
    _status = status;
    // A redirect status without a location is treated like an ordinary answer. With one, no status
    // signal is sent, since the app should only see the final answer.
    if (isRedirect(status) && !location.empty()) {
        _location = location;
        _state = State::redirected;
        return;
    }
    _total = total;
    _state = status >= 400 && !_request.bodyOnError ? State::refused : State::receiving;
    if (_state == State::receiving) {
        // The announced size is checked before memory is reserved for it.
        if (!admits(total)) return;
        _body.reserve(std::size_t(total));
    }
    report(&Load::sigStatus);
}

bool Load::received(ByteView bytes) {
    // Bytes of a redirect or a refused answer are dropped, but true lets the transport go on to
    // ended(), which handles both states.
    if (_state != State::receiving) return _state != State::over;
    if (!admits(_loaded + double(bytes.size()))) return false;
    _body.insert(_body.end(), bytes.begin(), bytes.end());
    _loaded += double(bytes.size());
    // One posted sigProgress covers all pieces that arrive before it is delivered, and only the
    // first of them restarts the timer. report() clears the flag just before dispatching, so a
    // piece that comes later gets a new signal.
    if (std::exchange(_progressWaits, true)) return true;
    awaitMore();
    report(&Load::sigProgress);
    return true;
}

bool Load::admits(double bytes) {
    if (bytes <= double(_request.atMost)) return true;
    fail({Failure::Kind::security, "Too long an answer from " + quoted(_request.address), true});
    return false;
}

void Load::ended() {
    if (_state == State::redirected) return redirect();
    if (_state == State::refused)
        return fail({.text = "Status " + std::to_string(_status) + " from " + quoted(_request.address),
                     .sent = true});
    if (std::exchange(_state, State::over) != State::over) report(&Load::sigComplete);
}

void Load::fail(Failure failure) {
    if (std::exchange(_state, State::over) == State::over) return;
    _failure = std::move(failure);
    report(&Load::sigFailed);
}

void Load::redirect() {
    auto from = Address::read(_request.address), to = Address::read(_location, _request.address);
    // Counting before comparing means that five redirects are followed and the sixth fails.
    if (++_redirects > MOST_REDIRECTS)
        return fail(
            {.text = "Too many redirects, the last one by " + quoted(_request.address), .sent = true});
    if (to && from->scheme == "https" && to->scheme != "https")
        return refuse("Redirected from https to " + quoted(to->text));
    // 303 turns any method into a GET, and 301 and 302 do so for a POST; 307 and 308 repeat the
    // method and the body. Without its body the request has no secret body either, which matters
    // for the origin check below.
    if (_status == 303 || (_status < 303 && _request.method == Method::post)) {
        _request.method = Method::get;
        _request.body.clear();
        _request.secretBody = false;
    }
    // A different scheme, host or port is another origin. Secret headers can be left out there,
    // but a body can't be sent without its secret, so that load is refused.
    if (to && to->origin() != from->origin()) {
        if (_request.secretBody) return refuse("Redirected with a secret to " + quoted(to->text));
        std::erase_if(_request.headers, [](const Field& header) { return header.secret; });
    }
    // A location that can't be resolved is kept as it stands and left to the address check in
    // send().
    _request.address = to ? to->text : _location;
    send();
}

void Load::report(Signal<Load&> Load::*signal) {
    // The Ref keeps the load alive until the signal is out, even if the app has dropped its own.
    loop().post([load = Ref<Load>(this), signal] {
        if (signal == &Load::sigProgress) load->_progressWaits = false;
        if (!load->closed()) (load.get()->*signal).dispatch(*load);
    });
}

void Load::onClose() {
    // Only a request still under way needs cancelling. Removing the listeners also frees whatever
    // they have captured.
    if (std::exchange(_state, State::over) != State::over && s_transport) s_transport->cancel(*this);
    for (auto* signal : {&sigStatus, &sigProgress, &sigComplete, &sigFailed}) signal->removeAll();
}

}  // namespace rt::http
