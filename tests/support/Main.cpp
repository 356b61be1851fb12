#include <gtest/gtest.h>

#include <utility>

#include "engine/base/Log.h"
#include "support/Mistakes.h"

/// The checker guesses the size of a loaded library's thread-local data, and after a wrong guess its search for leaks
/// crashes at the end of a test that drew.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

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

}  // namespace

int main(int count, char** words) {
    testing::InitGoogleTest(&count, words);
    testing::UnitTest::GetInstance()->listeners().Append(new MistakeWatch);
    return RUN_ALL_TESTS();
}
