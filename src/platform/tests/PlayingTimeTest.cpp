#include "PlayingTime.h"

#include <gtest/gtest.h>
#include <limits>

TEST(PlayingTime, HasHoursOnlyAsRunningTime) {
    const struct {
        double seconds;
        QString playing;
        QString running;
    } cases[] = {{-1, "0:00", "0:00"},
                 {std::numeric_limits<double>::quiet_NaN(), "0:00", "0:00"},
                 {3599.9, "59:59", "59:59"},
                 {3725, "62:05", "1:02:05"}};
    for (const auto& [seconds, playing, running] : cases) {
        EXPECT_EQ(playingTime(seconds), playing);
        EXPECT_EQ(runningTime(seconds), running);
    }
}
