/*
 * Queues requests for a single worker thread, which starts with the first request, runs each as a
 * blocking transfer and hands the answer to the main thread. One mutex guards the queue, the stop
 * flag and the pointer to the running transfer; it is released during the transfer, so adding and
 * stopping needn't wait for the network. Stopping cancels that transfer, joins the thread and
 * drops the requests still waiting, without calling them back. A later request starts a new
 * thread.
 */
#include "engine/io/Http.h"

#include <atomic>
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>

#include "engine/core/Director.h"
#include "engine/io/Transfer.h"

namespace engine {
namespace {

constexpr std::size_t kLongestAnswer = 1 << 20;

struct Request {
    std::string address;
    std::string body;
    bool post;
    Callback<const std::string&> done;
};

/// Carries out the requests one after the other.
class Worker {
public:
    ~Worker() { stop(); }

    void add(Request request) {
        std::lock_guard lock(mutex_);
        if (!thread_.joinable()) {
            stopping_ = false;
            thread_ = std::thread([this] { run(); });
        }
        waiting_.push_back(std::move(request));
        wake_.notify_one();
    }

    void stop() {
        {
            std::lock_guard lock(mutex_);
            if (!thread_.joinable()) return;
            stopping_ = true;
            // The pointer is set and cleared under the lock, so it can't refer to a transfer
            // already destroyed.
            if (transfer_) transfer_->cancel();
            wake_.notify_one();
        }
        // Joined without the lock, which run() must take again before it can see the flag and
        // return.
        thread_.join();
        thread_ = {};
        waiting_.clear();
    }

    std::atomic<int> connectTimeout{30};

private:
    void run() {
        for (std::unique_lock lock(mutex_);;) {
            wake_.wait(lock, [this] { return stopping_ || !waiting_.empty(); });
            if (stopping_) return;
            Request request = std::move(waiting_.front());
            waiting_.pop_front();
            std::string answer;
            Transfer transfer;
            transfer.address = request.address;
            transfer.body = std::move(request.body);
            transfer.post = request.post;
            transfer.connectTimeout = connectTimeout;
            transfer.receive = [&answer](const char* data, std::size_t size) {
                answer.append(data, size);
                // False makes the transfer fail, and the part received is thrown away; exactly
                // 1048576 bytes still pass.
                return answer.size() <= kLongestAnswer;
            };
            transfer_ = &transfer;
            lock.unlock();
            if (!transfer.run()) answer.clear();
            // A cancelled request gets no callback, whereas other failures deliver an empty text.
            if (!transfer.isCancelled()) {
                // The callback moves along: it is destroyed on the main thread.
                Director::instance().runOnMain(
                    [done = std::move(request.done), answer = std::move(answer)] { done(answer); });
            }
            lock.lock();
            transfer_ = nullptr;
        }
    }

    std::mutex mutex_;
    std::condition_variable wake_;
    std::thread thread_;
    std::deque<Request> waiting_;
    Transfer* transfer_ = nullptr;
    bool stopping_ = false;
};

Worker& worker() {
    Director::instance();  // outlives the worker
    static Worker theWorker;
    return theWorker;
}

}  // namespace

Http& Http::instance() {
    static Http http;
    return http;
}

void Http::post(std::string address, std::string body, Callback<const std::string&> done) {
    worker().add({std::move(address), std::move(body), true, std::move(done)});
}

void Http::get(std::string address, Callback<const std::string&> done) {
    worker().add({std::move(address), {}, false, std::move(done)});
}

void Http::setConnectTimeout(int seconds) { worker().connectTimeout = seconds; }
void Http::stop() { worker().stop(); }

}  // namespace engine
