#include "restless/StillTime.h"

#include <dirent.h>
#include <fcntl.h>
#include <poll.h>
#include <pthread.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <sys/time.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstring>
#include <list>

namespace {

constexpr std::int64_t kSecond = 1'000'000'000;
std::atomic<std::int64_t> now = 1'767'596'400 * kSecond;

struct Sleeper {
    pthread_cond_t* signal;
    std::int64_t until;
};
std::mutex sleepersMutex;
std::list<Sleeper> sleepers;

/// Can be read while the other threads may read from their sockets.
const int gate = eventfd(1, EFD_NONBLOCK);

std::function<void()> wakeServer;

bool wakeSleepers() {
    std::lock_guard lock(sleepersMutex);
    bool any = false;
    for (const Sleeper& sleeper : sleepers) {
        if (sleeper.until > now) continue;
        pthread_cond_broadcast(sleeper.signal);
        any = true;
    }
    return any;
}

/// One after the other: who waits for a reply finds one that has fallen due.
void moveTo(std::int64_t time) {
    now = std::max(now.load(), time);
    if (wakeServer) wakeServer();
    stillTime::letOthersFinish();
    if (wakeSleepers()) stillTime::letOthersFinish();
}

bool isAwake(int threads, const char* thread) {
    char text[128] = {};
    const int file = openat(threads, (std::string(thread) + "/stat").c_str(), O_RDONLY);
    if (file < 0) return false;
    const bool wasRead = read(file, text, sizeof text - 1) > 0;
    close(file);
    const char* nameEnd = std::strrchr(text, ')');
    return wasRead && nameEnd && nameEnd[2] != 'S';
}

bool othersSleep() {
    static DIR* const threads = opendir("/proc/self/task");
    rewinddir(threads);
    while (const dirent* entry = readdir(threads)) {
        const int thread = std::atoi(entry->d_name);
        if (thread != 0 && thread != getpid() && isAwake(dirfd(threads), entry->d_name)) return false;
    }
    return true;
}

}  // namespace

void stillTime::tellOfEachMove(std::function<void()> wake) { wakeServer = std::move(wake); }

void stillTime::pass(double seconds) { moveTo(now + static_cast<std::int64_t>(seconds * kSecond)); }

void stillTime::holdMessages() {
    eventfd_t count;
    eventfd_read(gate, &count);
}

void stillTime::letOthersFinish() {
    eventfd_write(gate, 1);
    // Twice: a thread may wake one that was looked at already, and be asleep by its own turn.
    while (!othersSleep() || !othersSleep()) usleep(50);
}

// The program's own definitions are found before those of the system's library.
extern "C" {

int clock_gettime(clockid_t, timespec* time) noexcept {
    const std::int64_t reading = now;
    *time = {reading / kSecond, reading % kSecond};
    return 0;
}

int gettimeofday(timeval* time, void*) noexcept {
    const std::int64_t reading = now;
    *time = {reading / kSecond, reading % kSecond / 1000};
    return 0;
}

time_t time(time_t* copy) noexcept {
    const time_t seconds = now / kSecond;
    return copy ? *copy = seconds : seconds;
}

ssize_t recv(int socket, void* bytes, size_t size, int flags) {
    // Not for long: the reader may be asked to end meanwhile.
    if (pollfd open{gate, POLLIN, 0}; poll(&open, 1, 1) == 1)
        return recvfrom(socket, bytes, size, flags, nullptr, nullptr);
    errno = EAGAIN;
    return -1;
}

/// Only tests sleep, and only to let the others work.
int nanosleep(const timespec*, timespec*) {
    stillTime::letOthersFinish();
    return 0;
}

int pthread_cond_clockwait(pthread_cond_t* signal, pthread_mutex_t* mutex, clockid_t, const timespec* time) {
    const std::int64_t until = time->tv_sec * kSecond + time->tv_nsec;
    if (gettid() == getpid()) {
        pthread_mutex_unlock(mutex);
        stillTime::letOthersFinish();
        moveTo(until);
        stillTime::holdMessages();
        pthread_mutex_lock(mutex);
        return ETIMEDOUT;
    }
    std::unique_lock lock(sleepersMutex);
    const auto self = sleepers.insert(sleepers.end(), {signal, until});
    lock.unlock();
    pthread_cond_wait(signal, mutex);
    lock.lock();
    sleepers.erase(self);
    return now >= until ? ETIMEDOUT : 0;
}
}
