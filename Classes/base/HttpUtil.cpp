/*
 * Runs one libcurl transfer per call and frees its handle and header list through unique_ptr.
 * libcurl hands the reply over in pieces to reponseWrite, which adds them to the string that
 * request gives back.
 */
#include "base/HttpUtil.h"

#include <curl/curl.h>

#include <algorithm>
#include <memory>

#include "engine/io/Transfer.h"

std::string HttpUtil::request(const std::string& url, const std::string& body, bool post) {
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> curl(curl_easy_init(), curl_easy_cleanup);
    if (!curl) return {};
    // without a 100-continue exchange before the body
    const std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> headers(curl_slist_append(nullptr, "Expect:"),
                                                                              curl_slist_free_all);
    std::string response;
    curl_easy_setopt(curl.get(), CURLOPT_URL, url.c_str());
    curl_easy_setopt(curl.get(), CURLOPT_HEADER, 1L);
    curl_easy_setopt(curl.get(), CURLOPT_TIMEOUT, 30L);
    curl_easy_setopt(curl.get(), CURLOPT_NOPROXY, engine::hostsWithoutProxy().c_str());
    curl_easy_setopt(curl.get(), CURLOPT_NOSIGNAL, 1L);
    // libcurl doesn't copy the body, so it must outlive the transfer, and it ends at the first
    // zero byte.
    if (post) curl_easy_setopt(curl.get(), CURLOPT_POSTFIELDS, body.c_str());
    curl_easy_setopt(curl.get(), CURLOPT_WRITEFUNCTION, &HttpUtil::reponseWrite);
    curl_easy_setopt(curl.get(), CURLOPT_WRITEDATA, &response);
    curl_easy_setopt(curl.get(), CURLOPT_HTTPHEADER, headers.get());
    // An HTTP error status such as 404 still counts as success here, and its reply is returned.
    return curl_easy_perform(curl.get()) == CURLE_OK ? response : std::string();
}

std::size_t HttpUtil::reponseWrite(const char* received, std::size_t size, std::size_t count, std::string* response) {
    constexpr std::size_t kLimit = 1023;
    response->append(received, std::min(size * count, kLimit - response->size()));
    // Reports all bytes as taken even when some are cut off; a smaller number would make libcurl
    // abort the transfer.
    return size * count;
}
