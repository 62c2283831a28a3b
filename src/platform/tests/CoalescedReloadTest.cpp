#include "CoalescedReload.h"

#include <gtest/gtest.h>

TEST(CoalescedReloadTest, CombinesRequestsIntoOneRead) {
    std::vector<SharedPromise<std::monostate>> reads;
    CoalescedReload reloads([&]() -> Task<> {
        const auto answer = reads.emplace_back();
        co_await answer;
    });
    TaskScope scope;
    int ended = 0;
    const auto tell = [&] {
        for (int number = 0; number < 3; ++number) {
            reloads.expect();
            scope.start([&]() -> Task<> {
                co_await reloads.catchUp();
                ++ended;
            });
        }
        runReadyTasks();
    };
    tell();
    EXPECT_EQ(reads.size(), 1u);
    tell();
    EXPECT_EQ(reads.size(), 1u);
    reads[0].resolve({});
    runReadyTasks();
    EXPECT_EQ(reads.size(), 2u);
    EXPECT_EQ(ended, 0);
    reads[1].resolve({});
    runReadyTasks();
    EXPECT_EQ(ended, 6);

    // A request that comes during a load isn't answered by its failure.
    tell();
    tell();
    reads[2].fail(std::make_exception_ptr(Interrupted()));
    runReadyTasks();
    ASSERT_EQ(reads.size(), 4u);
    reads[3].resolve({});
    runReadyTasks();
    EXPECT_EQ(ended, 12);

    // The data is loaded for another reason.
    reloads.expect();
    reloads.begin();
    scope.start(reloads.catchUp());
    runReadyTasks();
    EXPECT_EQ(reads.size(), 4u);
}
