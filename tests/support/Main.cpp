#include <gtest/gtest.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <string>
#include <utility>

#include "engine/base/Log.h"
#include "support/Mistakes.h"

/// The checker guesses the size of a loaded library's thread-local data, and after a wrong guess its search for leaks
/// crashes at the end of a test that drew.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
/// Newer drivers of the software renderer leak a little of their own.
extern "C" const char* __lsan_default_suppressions() { return "leak:libgallium\nleak:libEGL_mesa"; }
/// The checker can't see how the sound library's own threads wait for each other.
extern "C" const char* __tsan_default_suppressions() { return "race:libopenal"; }

int takeMistakes() {
    static int taken = 0;
    const int all = engine::brokenExpectations();
    return all - std::exchange(taken, all);
}

namespace {

struct MistakeWatch : testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override {
        EXPECT_EQ(takeMistakes(), 0) << "see \"programming error\" in the log";
    }
};

bool passesAlone(const std::string& test) {
    std::string program = "/proc/self/exe", filter = "--gtest_filter=" + test;
    char* words[] = {program.data(), filter.data(), nullptr};
    pid_t child = 0;
    int status = 0;
    return posix_spawn(&child, words[0], nullptr, nullptr, words, environ) == 0 && waitpid(child, &status, 0) > 0 &&
           status == 0;
}

/// The game's services live as long as the process and would carry over from one test to the next. So each test gets a
/// process of its own: from ctest, or else from here.
struct OneProcessEach : testing::EmptyTestEventListener {
    void OnTestProgramStart(const testing::UnitTest& all) override {
        if (all.test_to_run_count() <= 1) return;
        std::string failed;
        for (int s = 0; s < all.total_test_suite_count(); ++s) {
            const testing::TestSuite& suite = *all.GetTestSuite(s);
            for (int t = 0; t < suite.total_test_count(); ++t) {
                const testing::TestInfo& test = *suite.GetTestInfo(t);
                const std::string name = std::string(suite.name()) + "." + test.name();
                if (test.should_run() && !passesAlone(name)) failed += " " + name;
            }
        }
        std::printf("%d tests, failed:%s\n", all.test_to_run_count(), failed.empty() ? " none" : failed.c_str());
        std::exit(failed.empty() ? 0 : 1);
    }
};

}  // namespace

int main(int count, char** words) {
    testing::InitGoogleTest(&count, words);
    testing::UnitTest::GetInstance()->listeners().Append(new MistakeWatch);
    testing::UnitTest::GetInstance()->listeners().Append(new OneProcessEach);
    return RUN_ALL_TESTS();
}
