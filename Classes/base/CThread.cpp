/*
 * Starts functions on POSIX threads and keeps an entry for each under its name. A thread and its
 * entry share one flag, which turns true when the thread's start block is destroyed; by it the
 * registry tells running threads from ended ones without touching the handle. A handle may be
 * joined or detached once, so `joined` decides whether dropping an entry still has to detach.
 */
#include "base/CThread.h"

#include <cerrno>

#include "engine/base/Log.h"

namespace {
struct Start {
    CThread::Function function;
    void* argument;
    // Shared, because the entry may be erased while a cancelled thread is still unwinding and has
    // yet to set the flag.
    std::shared_ptr<std::atomic<bool>> ended;
    ~Start() { *ended = true; }  // cancellation runs destructors, too
};

void* runThread(void* start) {
    const std::unique_ptr<Start> own(static_cast<Start*>(start));
    return own->function(own->argument);
}
}  // namespace

CThread* CThread::shareCThread() {
    static CThread instance;
    return &instance;
}

CThread::CThread() { initThreadMutex(); }

CThread::~CThread() { destroyThreadMutex(); }

bool CThread::initThreadMutex() {
    if (pthread_mutex_init(&mutex_, nullptr) == 0) return true;
    engine::log("创建互斥锁创建失败");
    return false;
}

bool CThread::destroyThreadMutex() { return pthread_mutex_destroy(&mutex_) == 0; }

bool CThread::createNewThread(const char* name, Function function, void* argument) {
    if (threads_.contains(name)) {
        engine::log("已经有个名字 %s 的线程了", name);
        return false;
    }
    Entry entry;
    entry.ended = std::make_shared<std::atomic<bool>>(false);
    auto start = std::make_unique<Start>(function, argument, entry.ended);
    if (pthread_create(&entry.thread, nullptr, runThread, start.get()) != 0) {
        engine::log("创建 %s 线程失败", name);
        return false;
    }
    // The thread owns the block now and may have freed it already; `release` just drops the
    // pointer. Done before a successful start, it would leak the block.
    start.release();
    threads_.emplace(name, std::move(entry));
    return true;
}

/// Gives the system back what it keeps of a thread nobody will join.
void CThread::Entry::letGo() const {
    if (!joined) pthread_detach(thread);
}

bool CThread::closeThread(const char* name) {
    const auto found = threads_.find(name);
    if (found == threads_.end()) return false;
    const Entry& entry = found->second;
    // An ended thread may have been joined, and a joined handle must not be used again, so the
    // flag is asked first.
    const int error = *entry.ended ? ESRCH : pthread_cancel(entry.thread);
    if (error != 0) {
        engine::log("关闭线程 (%s) 异常 错误编码 %d", name, error);
        return false;
    }
    entry.letGo();
    threads_.erase(found);
    return true;
}

void CThread::join(const char* name) {
    const auto found = threads_.find(name);
    if (found == threads_.end() || found->second.joined) return;
    found->second.joined = pthread_join(found->second.thread, nullptr) == 0;
}

bool CThread::isAlive(const char* name) const {
    const auto found = threads_.find(name);
    return found != threads_.end() && !*found->second.ended;
}

void CThread::checkThreadMap() {
    std::erase_if(threads_, [](const auto& item) {
        if (!*item.second.ended) return false;
        item.second.letGo();
        return true;
    });
}

void CThread::clearThread() {
    for (const auto& [name, entry] : threads_) {
        // Cancelling is a request and nothing waits for it here, so what the arguments point to
        // must outlive the threads.
        if (!*entry.ended) pthread_cancel(entry.thread);
        entry.letGo();
    }
    threads_.clear();
}

bool CThread::lockThread(bool wait) {
    // The mutex has default attributes, so a thread that holds it must not lock it again with
    // `wait`.
    return (wait ? pthread_mutex_lock(&mutex_) : pthread_mutex_trylock(&mutex_)) == 0;
}

bool CThread::unLockThread() { return pthread_mutex_unlock(&mutex_) == 0; }
