#include "TypingSignal.h"
#include "Clock.h"

#include <gtest/gtest.h>

TEST(TypingSignal, IsRepeatedWhileTheUserTypes) {
    ManualClock clock;
    std::string told;
    TypingSignal signal;
    signal.send = [&](bool active) { told += active ? '+' : '-'; };
    signal.stop();
    signal.typed();
    clock.advance(2s);
    signal.typed();
    EXPECT_EQ(told, "+");
    clock.advance(1s);
    signal.typed();
    EXPECT_EQ(told, "++");
    clock.advance(2900ms);
    EXPECT_EQ(told, "++");
    clock.advance(100ms);
    EXPECT_EQ(told, "++-");
    signal.typed();
    signal.stop();
    clock.advance(1min);
    EXPECT_EQ(told, "++-+-");
}
