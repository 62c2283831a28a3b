#include "DeferredObserver.h"

#include <array>
#include <gtest/gtest.h>

TEST(DeferredObserverTest, CallsBackOnceForManyChanges) {
    std::array<QProperty<int>, 100> values;
    int sum = 0;
    int told = 0;
    DeferredObserver follower([&] { ++told; });
    const auto add = [&] {
        follower.observe([&] {
            sum = 0;
            for (int index = 0; index <= values[0]; ++index)
                sum += values[size_t(index)];
        });
    };
    add();
    values[80] = 5;
    runReadyTasks();
    EXPECT_EQ(told, 0);
    values[0] = 90;
    values[0] = 91;
    EXPECT_EQ(told, 0);
    runReadyTasks();
    EXPECT_EQ(told, 1);
    add();
    EXPECT_EQ(sum, 96);
    values[80] = 6;
    values[81] = 6;
    runReadyTasks();
    EXPECT_EQ(told, 2);
}
