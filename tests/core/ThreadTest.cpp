/*
 * Runs three small pthread bodies through CThread and pins the life of a name: once joined or
 * closed, a thread is not alive, yet after a join the name stays taken until checkThreadMap has
 * run.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <atomic>

#include "base/CThread.h"

namespace {
void* returnAtOnce(void*) { return nullptr; }

void* runForEver(void*) {
    // The loop has no other cancellation point; without this call a deferred cancel request would
    // never take effect.
    for (;;) pthread_testcancel();
}

std::atomic<bool> goOn;
void* waitForSign(void*) {
    while (!goOn) usleep(100);
    return nullptr;
}
}  // namespace

TEST(CThread, AnEndedThreadIsNeitherAliveNorJoinedTwice) {
    CThread threads;
    // Cleared before the start, or the thread could end before isAlive asks.
    goOn = false;
    ASSERT_TRUE(threads.createNewThread("a", waitForSign, nullptr));
    EXPECT_TRUE(threads.isAlive("a"));
    goOn = true;
    threads.join("a");
    EXPECT_FALSE(threads.isAlive("a"));
    threads.join("a");
    EXPECT_FALSE(threads.closeThread("a"));
    EXPECT_FALSE(threads.createNewThread("a", returnAtOnce, nullptr));  // the name stays taken
    threads.checkThreadMap();
    EXPECT_TRUE(threads.createNewThread("a", returnAtOnce, nullptr));
    threads.clearThread();
}

TEST(CThread, ClosesARunningThread) {
    CThread threads;
    ASSERT_TRUE(threads.createNewThread("a", runForEver, nullptr));
    ASSERT_TRUE(threads.createNewThread("b", runForEver, nullptr));
    EXPECT_TRUE(threads.closeThread("a"));
    EXPECT_FALSE(threads.isAlive("a"));
    EXPECT_FALSE(threads.closeThread("a"));
    threads.clearThread();
    EXPECT_FALSE(threads.isAlive("b"));
}
