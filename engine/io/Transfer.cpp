/*
 * Runs one HTTP request through libcurl's multi interface, so that a blocking call can be woken
 * and ended from another thread. run() sets up a fresh easy handle, drives it in a loop and
 * succeeds only with a complete 2xx answer; the callbacks apply the same status test before
 * passing on data or progress. The multi handle lives as long as the object because cancel() may
 * need it at any moment, and the cancel flag is never reset.
 */
#include "engine/io/Transfer.h"

#include <curl/curl.h>

#include <cstdlib>
#include <memory>

#include "engine/base/Log.h"

namespace engine {
namespace {

/// A connection that brings less than a byte a second for so long is dead.
constexpr long kStallSeconds = 30;

bool succeeded(CURL* curl) {
    long status = 0;
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    return status >= 200 && status < 300;
}

struct Exchange {
    CURL* curl;
    Transfer* transfer;
};

std::size_t onData(char* data, std::size_t size, std::size_t count, void* user) {
    auto* exchange = static_cast<Exchange*>(user);
    // Reported as taken, since any other number makes curl end the transfer, and a redirection has
    // to go on.
    if (!succeeded(exchange->curl)) return size * count;  // the page that comes with an error or a redirection
    return exchange->transfer->receive(data, size * count) ? size * count : 0;
}

int onProgress(void* user, curl_off_t total, curl_off_t done, curl_off_t, curl_off_t) {
    auto* exchange = static_cast<Exchange*>(user);
    if (total > 0 && exchange->transfer->progress && succeeded(exchange->curl)) {
        exchange->transfer->progress(done, total);
    }
    return 0;
}

}  // namespace

std::string hostsWithoutProxy() {
    const char* named = std::getenv("no_proxy") ? std::getenv("no_proxy") : std::getenv("NO_PROXY");
    const std::string others = named ? named : "";
    return others == "*" ? others : "localhost,127.0.0.0/8,::1," + others;
}

Transfer::Transfer() {
    static const CURLcode once = curl_global_init(CURL_GLOBAL_DEFAULT);
    (void)once;
    multi_ = curl_multi_init();
}

Transfer::~Transfer() { curl_multi_cleanup(multi_); }

bool Transfer::run() {
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> owner(curl_easy_init(), curl_easy_cleanup);
    // The header without a value keeps curl from sending "Expect: 100-continue" with larger posts
    // and waiting for the reply.
    const std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> headers(curl_slist_append(nullptr, "Expect:"),
                                                                              curl_slist_free_all);
    CURL* curl = owner.get();
    Exchange exchange{curl, this};
    curl_easy_setopt(curl, CURLOPT_URL, address.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(curl, CURLOPT_NOPROXY, hostsWithoutProxy().c_str());
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L);  // don't wait for a name look-up that was broken off
    curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, static_cast<long>(connectTimeout));
    curl_easy_setopt(curl, CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(curl, CURLOPT_LOW_SPEED_TIME, kStallSeconds);
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers.get());
    if (post) {
        curl_easy_setopt(curl, CURLOPT_POST, 1L);
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(body.size()));
        // curl doesn't copy these bytes, so `body` must stay unchanged until run() returns.
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, body.data());
    }
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &onData);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &exchange);
    curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, &onProgress);
    curl_easy_setopt(curl, CURLOPT_XFERINFODATA, &exchange);

    curl_multi_add_handle(multi_, curl);
    // Stands when the loop ends before curl has reported a result.
    CURLcode result = CURLE_ABORTED_BY_CALLBACK;
    for (int running = 1; running && !cancelled_;) {
        if (curl_multi_perform(multi_, &running) != CURLM_OK) break;
        // Sleeps until a socket has news, a second has passed or cancel() wakes it.
        if (running) curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
    }
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(multi_, &left)) {
        if (message->msg == CURLMSG_DONE) result = message->data.result;
    }
    const bool whole = !cancelled_ && result == CURLE_OK && succeeded(curl);
    if (!whole && !cancelled_) {
        long status = 0;
        curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
        log("Transfer: \"%s\" failed: %s, status %ld", address.c_str(), curl_easy_strerror(result), status);
    }
    // Has to happen before `owner` frees the easy handle on return.
    curl_multi_remove_handle(multi_, curl);
    return whole;
}

void Transfer::cancel() {
    // Set before the wake-up, so that the loop finds it when its poll returns.
    cancelled_ = true;
    curl_multi_wakeup(multi_);
}

}  // namespace engine
