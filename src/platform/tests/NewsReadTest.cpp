#include "NewsRead.h"

#include <gtest/gtest.h>

TEST(NewsReadTest, CombinesRequestsIntoOneRead) {
    std::vector<Answer<std::monostate>> reads;
    NewsRead news([&]() -> Task<> {
        const auto answer = reads.emplace_back();
        co_await answer;
    });
    TaskScope scope;
    int ended = 0;
    const auto tell = [&] {
        for (int number = 0; number < 3; ++number) {
            news.expect();
            scope.start([&]() -> Task<> {
                co_await news.catchUp();
                ++ended;
            });
        }
        runReadyTasks();
    };
    tell();
    EXPECT_EQ(reads.size(), 1u);
    tell();
    EXPECT_EQ(reads.size(), 1u);
    reads[0].give({});
    runReadyTasks();
    EXPECT_EQ(reads.size(), 2u);
    EXPECT_EQ(ended, 0);
    reads[1].give({});
    runReadyTasks();
    EXPECT_EQ(ended, 6);

    // The data is loaded for another reason.
    news.expect();
    news.begin();
    scope.start(news.catchUp());
    runReadyTasks();
    EXPECT_EQ(reads.size(), 2u);
}
