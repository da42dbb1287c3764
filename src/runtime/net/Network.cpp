/*
 * Moves HTTP requests for loads through curl's multi interface. send() wraps a load and its
 * request in a Transfer and gives the handle to curl, but bytes flow only when the loop calls
 * sleep(). There curl calls receive(), which passes the status and then the body on to the load,
 * and finishTransfers() reports how transfers ended. curl holds the Transfer's address, so it
 * stays behind a unique_ptr from send() to remove(). The transfers share one cookie store.
 */
#include "runtime/net/Network.hpp"

#include <curl/curl.h>

#include "runtime/net/Address.hpp"

namespace rt::http {

namespace {

constexpr long CONNECTIONS_PER_HOST = 6;

// curl reports -1 when the response announces no length, and the load then gets 0.
double announcedLength(CURL* easy) {
    curl_off_t length = 0;
    curl_easy_getinfo(easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    return double(std::max<curl_off_t>(length, 0));
}

std::string location(CURL* easy) {
    curl_header* header = nullptr;
    return curl_easy_header(easy, "Location", 0, CURLH_HEADER, -1, &header) == CURLHE_OK ? header->value : "";
}

}  // namespace

struct Network::Transfer {
    Transfer(const Ref<Load>& load, const Request& request, CURLSH* cookies);
    ~Transfer() {
        curl_easy_cleanup(easy);
        curl_slist_free_all(headers);
    }
    Transfer(const Transfer&) = delete;

    void answer();
    void finish(CURLcode result);
    static std::size_t receive(char* bytes, std::size_t, std::size_t count, void* transfer);

    Ref<Load> load;
    CURL* easy = curl_easy_init();
    curl_slist* headers = nullptr;
    bool answered = false;
};

Network::Transfer::Transfer(const Ref<Load>& load, const Request& request, CURLSH* cookies) : load(load) {
    curl_easy_setopt(easy, CURLOPT_URL, request.address.c_str());
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_SHARE, cookies);
    curl_easy_setopt(easy, CURLOPT_COOKIEFILE, "");
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &Transfer::receive);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);
    if (Address::read(request.address)->loopback()) curl_easy_setopt(easy, CURLOPT_PROXY, "");

    if (request.method == Method::post) {
        curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
        // curl doesn't copy the body, so the request must outlive the transfer. With a null
        // pointer it would ask a read callback for the data, so an empty body needs another one.
        curl_easy_setopt(easy, CURLOPT_POSTFIELDS,
                         request.body.data() ? request.body.data() : asBytes("").data());
    }
    if (request.method == Method::remove) curl_easy_setopt(easy, CURLOPT_CUSTOMREQUEST, "DELETE");

    headers = curl_slist_append(headers, "Expect:");  // or large bodies wait for "100 Continue"
    for (const Field& header : request.headers)       // curl wants "Name;" for an empty header
        headers = curl_slist_append(
            headers, (header.name + (header.value.empty() ? ";" : ": " + header.value)).c_str());
    curl_easy_setopt(easy, CURLOPT_HTTPHEADER, headers);
}

// curl passes 1 as the element size, so `count` is the number of bytes. When the load refuses
// them, the error value makes curl stop the transfer with a failure.
std::size_t Network::Transfer::receive(char* bytes, std::size_t, std::size_t count, void* self) {
    auto* transfer = static_cast<Transfer*>(self);
    transfer->answer();
    return transfer->load->received(asBytes({bytes, count})) ? count : CURL_WRITEFUNC_ERROR;
}

// Runs at the first piece of the body, or from finish() when there was none; `answered` keeps the
// load from being told twice.
void Network::Transfer::answer() {
    if (std::exchange(answered, true)) return;
    long status = 0;
    curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
    load->answered(int(status), announcedLength(easy), location(easy));
}

void Network::Transfer::finish(CURLcode result) {
    if (result == CURLE_OK) {
        answer();
        return load->ended();
    }
    // Once bytes of the request have gone out, the server may have acted on it, so the failure
    // tells the load about that.
    long sent = 0;
    curl_easy_getinfo(easy, CURLINFO_REQUEST_SIZE, &sent);
    bool forged = result == CURLE_PEER_FAILED_VERIFICATION;
    load->fail({forged ? Failure::Kind::security : Failure::Kind::io, curl_easy_strerror(result), sent > 0});
}

// ---- Network

Network::Network(Loop& loop) : _loop(loop), _multi(curl_multi_init()), _cookies(curl_share_init()) {
    curl_multi_setopt(_multi, CURLMOPT_MAX_HOST_CONNECTIONS, CONNECTIONS_PER_HOST);
    curl_share_setopt(_cookies, CURLSHOPT_SHARE, CURL_LOCK_DATA_COOKIE);
    _loop.sleepBy(this);
}

Network::~Network() {
    // Each transfer leaves the list before its load is closed, so a cancel() during the closing
    // finds nothing to remove.
    _loop.sleepBy(nullptr);
    while (!_transfers.empty()) remove(_transfers.back()->easy)->load->close();
    curl_multi_cleanup(_multi);
    curl_share_cleanup(_cookies);
}

void Network::send(const Ref<Load>& load, const Request& request) {
    auto& transfer = _transfers.emplace_back(new Transfer(load, request, _cookies));
    curl_multi_add_handle(_multi, transfer->easy);
}

void Network::cancel(Load& load) {
    for (auto& transfer : _transfers)
        if (transfer->load == &load) {
            remove(transfer->easy);
            return;
        }
}

// curl clears a shared cookie store only through an easy handle, so a short-lived one is attached
// to it.
void Network::forgetCookies() {
    CURL* easy = curl_easy_init();
    curl_easy_setopt(easy, CURLOPT_SHARE, _cookies);
    curl_easy_setopt(easy, CURLOPT_COOKIELIST, "ALL");
    curl_easy_cleanup(easy);
}

void Network::sleep(Ms atMost) {
    curl_waitfd waking{_waking, CURL_WAIT_POLLIN, 0};
    // A wait of 0.4 ms is rounded up to 1, since 0 would return at once and keep the loop
    // spinning. The comparison gives the number of extra descriptors, 0 or 1.
    curl_multi_poll(_multi, &waking, _waking >= 0, int(std::ceil(atMost / 1_ms)), nullptr);
    int running;
    curl_multi_perform(_multi, &running);
    finishTransfers();
}

void Network::wake() {
    curl_multi_wakeup(_multi);
}

void Network::finishTransfers() {
    int left;
    while (CURLMsg* message = curl_multi_info_read(_multi, &left)) {
        // remove() invalidates the message, so the result is copied first. The transfer is off the
        // list before finish() calls the load, whose callbacks may change that list.
        CURLcode result = message->data.result;
        remove(message->easy_handle)->finish(result);
    }
}

// `easy` must belong to a listed transfer. It leaves the multi handle here, before the caller
// destroys the Transfer, as curl requires.
std::unique_ptr<Network::Transfer> Network::remove(void* easy) {
    auto at =
        std::find_if(_transfers.begin(), _transfers.end(), [&](auto& each) { return each->easy == easy; });
    auto transfer = std::move(*at);
    _transfers.erase(at);
    curl_multi_remove_handle(_multi, easy);
    return transfer;
}

}  // namespace rt::http
