#pragma once

#include <pthread.h>

#include <atomic>
#include <map>
#include <memory>
#include <string>

/// Named threads that can be found, joined and stopped by name, and one mutex for whoever needs it. The registry itself
/// isn't locked: its users take turns.
class CThread {
public:
    using Function = void* (*)(void*);

    static CThread* shareCThread();
    CThread();
    virtual ~CThread();
    CThread(const CThread&) = delete;
    CThread& operator=(const CThread&) = delete;

    /// False when the name is taken, also by a thread that has ended.
    bool createNewThread(const char* name, Function function, void* argument);
    /// Cancels the thread and forgets it. One that has ended already stays registered, and the result is false.
    bool closeThread(const char* name);
    /// Waits for the thread to end; its name stays registered.
    void join(const char* name);
    bool isAlive(const char* name) const;
    /// Forgets the threads that have ended.
    void checkThreadMap();
    void clearThread();

    /// True when the mutex is held afterwards; without `wait` it tries once.
    bool lockThread(bool wait);
    bool unLockThread();

private:
    struct Entry {
        pthread_t thread{};
        std::shared_ptr<std::atomic<bool>> ended;
        bool joined = false;
        void letGo() const;
    };
    bool initThreadMutex();
    bool destroyThreadMutex();

    std::map<std::string, Entry> threads_;
    pthread_mutex_t mutex_;
};
