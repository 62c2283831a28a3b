#include "MessageCollection.h"
#include "Clock.h"
#include "Rows.h"

#include <gtest/gtest.h>

/// Otherwise, other rows would move when the service confirms the message.
TEST(MessageCollectionTest, OutgoingMessagesAreGroupedLikeSentOnes) {
    const ManualClock clock;
    const auto written = [&](const QString& author, qint64 secondsAgo) {
        auto written = *message(1, "before", author);
        written.createdAt = Clock::date().addSecs(-secondsAgo).toString(Qt::ISODate);
        return SharedMessage(std::move(written));
    };
    MessageCollection shown;
    shown.account = "elis";
    shown.pending = {Outgoing(), Outgoing{.error = "No"}};
    for (const auto& send : shown.pending)
        shown.ids.push_back(TranscriptID::send(send.id()));
    shown.ids.insert(shown.ids.begin(), TranscriptID::message("m1"));
    const struct {
        SharedMessage before;
        bool grouped, time;
    } cases[] = {
        {written("elis", 20), true, false},
        {written("nora", 20), false, false},
        {written("elis", 3600), false, true},
    };
    for (const auto& [before, grouped, time] : cases) {
        shown.messages = {before};
        EXPECT_EQ(shown.content(1).time->grouped, grouped);
        EXPECT_EQ(shown.content(0).continued, grouped);
        EXPECT_EQ(shown.content(1).time->showTime, time);
        EXPECT_TRUE(shown.content(2).time->grouped);
    }
    // It is unknown when a failed message was written.
    shown.pending.front().error = "No";
    EXPECT_FALSE(shown.content(1).time->showTime);
}
