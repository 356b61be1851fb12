#pragma once

#include <atomic>
#include <functional>
#include <string>

namespace engine {

/// The hosts that are never reached through a proxy: this machine, and those of "no_proxy". With commas between.
std::string hostsWithoutProxy();

/// One HTTP exchange on the calling thread, which another thread may break off. Only http and https are spoken, also
/// after a redirection.
class Transfer {
public:
    std::string address;
    std::string body;
    bool post = false;
    int connectTimeout = 30;
    /// Gets the body of a 2xx answer, piece by piece; false ends the transfer.
    std::function<bool(const char* data, std::size_t size)> receive;
    /// Bytes so far and in all; only once the size is known.
    std::function<void(long long done, long long total)> progress;

    Transfer();
    ~Transfer();
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;

    /// Blocks until the whole answer is there (true) or anything went wrong.
    bool run();
    /// From any thread: `run` returns false at once, also a later one.
    void cancel();
    bool isCancelled() const { return cancelled_; }

private:
    void* multi_;
    std::atomic<bool> cancelled_{false};
};

}  // namespace engine
