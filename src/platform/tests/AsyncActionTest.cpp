#include "AsyncAction.h"
#include "Failure.h"
#include "SharedPromise.h"

#include <gtest/gtest.h>

namespace {

struct Refusal final : Failure {
    QString description() const override { return "Not today."; }
};

} // namespace

TEST(AsyncActionTest, RunsOnceAtATimeAndProvidesTheLastError) {
    TaskScope scope;
    AsyncAction saving(scope);
    SharedPromise<int> service;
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

TEST(AsyncActionTest, RestartReplacesTheRunningAttempt) {
    TaskScope scope;
    AsyncAction loading(scope);
    SharedPromise<int> first, second;
    loading.begin([first]() -> Task<> { co_await first; });
    runReadyTasks();
    loading.restart([second]() -> Task<> { co_await second; });
    first.fail(std::make_exception_ptr(Refusal()));
    runReadyTasks();
    EXPECT_TRUE(loading.running);
    EXPECT_FALSE(loading.failed);
    second.fail(std::make_exception_ptr(Refusal()));
    runReadyTasks();
    EXPECT_FALSE(loading.running);
    EXPECT_TRUE(loading.failed);
}
