/*
 * Performs HTTP GET requests with libcurl in background tasks. Web::Get creates the answer and
 * passes a function to Background that runs a Transfer; this gathers the body or an error text in
 * its own members, and a second function then copies them into the answer and sets isDone. The
 * task holds the answer only weakly, so once the last owner drops it, Watch cancels the transfer.
 * While the transfer runs, progress is the only field of the answer that is written.
 */
#include "engine/web/Web.h"

#include <curl/curl.h>

#include "engine/data/Text.h"
#include "engine/gameserver/KnownServers.h"
#include "engine/gameserver/Secrets.h"
#include "engine/object/Background.h"

namespace engine {

namespace {

// Holds the input and the result of one request. libcurl gets its address as a raw pointer for the
// callbacks, so it must not move until Run returns.
struct Transfer {
    std::string address;
    std::string certificate;  // the only certificate to accept, for a server with a self-signed one
    WebLimits limits;
    std::weak_ptr<WebAnswer> answer;
    std::stop_token stop;
    std::string content, error;

    void Run();

private:
    static std::size_t Take(const char* p_bytes, std::size_t, std::size_t p_count, void* p_transfer);
    static int Watch(void* p_transfer, curl_off_t p_total, curl_off_t p_now, curl_off_t, curl_off_t);
    static CURLcode PrepareEncryption(CURL*, void* p_context, void*);
};

// Appends a piece of the body. A returned count that differs from the given one makes libcurl
// abort, and Run then keeps the error set here. With a limit of 1000 bytes and 900 received, a
// piece of 100 is taken and one of 101 is refused.
std::size_t Transfer::Take(const char* p_bytes, std::size_t, std::size_t p_count, void* p_transfer) {
    auto& self = *static_cast<Transfer*>(p_transfer);
    if (self.content.size() + p_count > static_cast<std::size_t>(self.limits.bytes)) {
        self.error = Text("more than ", self.limits.bytes, " bytes came");
        return 0;
    }
    self.content.append(p_bytes, p_count);
    return p_count;
}

// The progress callback of libcurl: a result other than 0 cancels the transfer.
int Transfer::Watch(void* p_transfer, curl_off_t p_total, curl_off_t p_now, curl_off_t, curl_off_t) {
    const auto& self = *static_cast<Transfer*>(p_transfer);
    const std::shared_ptr<WebAnswer> answer = self.answer.lock();
    if (!answer || self.stop.stop_requested()) return 1;
    // The total is 0 while the length is unknown, which would otherwise divide by zero. 250 of
    // 1000 bytes give 0.25.
    if (p_total > 0) answer->progress = static_cast<float>(p_now) / static_cast<float>(p_total);
    return 0;
}

CURLcode Transfer::PrepareEncryption(CURL*, void* p_context, void*) {
    IgnoreDates(static_cast<ssl_ctx_st*>(p_context));
    return CURLE_OK;
}

void Transfer::Run() {
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> curl(curl_easy_init(), &curl_easy_cleanup);
    char message[CURL_ERROR_SIZE] = "";
    // The value passes through variadic arguments, which convert nothing to the type an option
    // expects, so numbers need the suffix L.
    const auto set = [&curl](CURLoption p_option, auto p_value) { curl_easy_setopt(curl.get(), p_option, p_value); };
    set(CURLOPT_URL, address.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, address.starts_with("https:") ? "https" : "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 5L);
    set(CURLOPT_NOPROXY, "*");  // the connection to the game server is direct as well, and many proxies cannot reach it
    set(CURLOPT_FAILONERROR, 1L);
    set(CURLOPT_ACCEPT_ENCODING, "");  // any encoding that libcurl supports
    set(CURLOPT_CONNECTTIMEOUT_MS, 10000L);
    set(CURLOPT_TIMEOUT_MS, static_cast<long>(limits.seconds * 1000));
    set(CURLOPT_LOW_SPEED_LIMIT, 100L);  // bytes a second
    set(CURLOPT_LOW_SPEED_TIME, 10L);    // seconds; a server that is silent for so long has gone
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);  // does not wait for a pending name lookup
    set(CURLOPT_ERRORBUFFER, message);
    set(CURLOPT_WRITEFUNCTION, &Transfer::Take);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFOFUNCTION, &Transfer::Watch);
    set(CURLOPT_XFERINFODATA, this);
    // The pinned certificate replaces the default authorities. Without clearing the path, those in
    // the default directory could still vouch for the server.
    if (!certificate.empty()) {
        // The bytes are not copied, so certificate must stay unchanged until the transfer ends.
        curl_blob only{certificate.data(), certificate.size(), CURL_BLOB_NOCOPY};
        set(CURLOPT_CAINFO_BLOB, &only);
        set(CURLOPT_CAPATH, nullptr);
        set(CURLOPT_SSL_VERIFYHOST, 0L);  // self-signed certificates name no host
        set(CURLOPT_SSL_CTX_FUNCTION, &Transfer::PrepareEncryption);
    }
    const CURLcode result = curl_easy_perform(curl.get());
    if (result == CURLE_OK) return;
    if (result == CURLE_PEER_FAILED_VERIFICATION && !certificate.empty()) error = KnownServers::NEW_CERTIFICATE;
    // Fills in only a missing error, so the more specific texts from Take and from the line above
    // survive.
    if (error.empty()) error = message[0] ? message : curl_easy_strerror(result);
    // Part of the body may have arrived before the failure, and callers are promised either
    // content or an error.
    content.clear();
}

// Returns the pinned certificate if the address belongs to a known game server.
std::string CertificateFor(const std::string& p_address) {
    // The two slashes after the scheme leave an empty part at index 1, so the host, with its port
    // if there is one, is at index 2.
    const auto parts = Split(p_address, "/");
    return parts.size() > 2 && parts[0] == "https:" ? KnownServers::CertificateOf(parts[2]) : "";
}

}  // namespace

// The condition holds a shared pointer to the answer, so a request is not cancelled while
// something waits for it.
Until WebAnswer::Done() const {
    return Until([self = std::static_pointer_cast<const WebAnswer>(shared_from_this())] { return self->isDone; });
}

Shared<WebAnswer> Web::Get(const std::string& p_address, const WebLimits& p_limits) {
    // Runs once, at the first request. Later requests reuse the result, and a failure gives each
    // of them an error instead of a transfer.
    static const CURLcode isReady = curl_global_init(CURL_GLOBAL_DEFAULT);  // must run before other threads start
    const Shared<WebAnswer> answer = std::make_shared<WebAnswer>();
    answer->address = p_address;
    const auto fetch = [address = p_address, certificate = CertificateFor(p_address), limits = p_limits,
                        waiting = std::weak_ptr<WebAnswer>(answer)](const std::stop_token& p_stop) {
        Transfer transfer{address, certificate, limits, waiting, p_stop, "", isReady == CURLE_OK ? "" : "there is no way to the web"};
        if (transfer.error.empty()) transfer.Run();
        return [waiting, content = std::move(transfer.content), error = std::move(transfer.error)] {
            const std::shared_ptr<WebAnswer> done = waiting.lock();
            if (!done) return;
            done->content = content;
            done->error = error;
            done->progress = 1;
            // Set last, when everything that a waiting routine reads is in place. It is set after
            // a failure as well.
            done->isDone = true;
        };
    };
    Background::Run(fetch, Background::Kind::REQUEST);
    return answer;
}

}  // namespace engine
