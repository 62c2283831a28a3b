#include "Attempt.h"
#include "Answer.h"
#include "Failure.h"

#include <gtest/gtest.h>

namespace {

struct Refusal final : Failure {
    QString description() const override { return "Not today."; }
};

} // namespace

TEST(AttemptTest, RunsOnceAtATimeAndTellsTheLastError) {
    Attempt saving;
    Answer<int> service;
    int begun = 0;
    const auto save = [&]() -> Task<> {
        ++begun;
        co_await service;
    };
    saving.begin(save);
    EXPECT_TRUE(saving.running);
    runReadyTasks();
    saving.begin(save);
    runReadyTasks();
    EXPECT_EQ(begun, 1);
    service.fail(std::make_exception_ptr(Refusal()));
    runReadyTasks();
    EXPECT_FALSE(saving.running);
    EXPECT_EQ(saving.error, "Not today.");

    service = {};
    saving.begin(save);
    EXPECT_EQ(saving.error, "");
    runReadyTasks();
    saving.cancel();
    runReadyTasks();
    EXPECT_FALSE(saving.running);
    EXPECT_EQ(saving.error, "");
}
