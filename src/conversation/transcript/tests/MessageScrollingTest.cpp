#include "MessageListTest.h"

#include <QtTest>

using MessageScrollingTest = MessageListTest;

TEST_F(MessageScrollingTest, IgnoresPageKeysWhileItIsEmpty) {
    older = false;
    open({});
    list->forceActiveFocus();
    press(Qt::Key_PageUp);
    shown.messages = messages(1, 300);
    update();
    EXPECT_TRUE(places().contains("m300"));
    EXPECT_FALSE(shown.motion->scrolled);
}

TEST_F(MessageScrollingTest, ScrollsToTheRequestedPosition) {
    open(messages(1, 400));
    const auto ask = [&](TranscriptPosition::Target target) {
        shown.position.jump(std::move(target));
        update();
        return places();
    };
    EXPECT_EQ(ask(TranscriptPosition::Top{"m200", 0}).at("m200").top, 0);
    EXPECT_EQ(ask(TranscriptPosition::Top{"m200", -7}).at("m200").top, -7);
    const auto places = ask(TranscriptPosition::Center{"m20"});
    EXPECT_NEAR(places.at("m20").top + places.at("m21").top, 500, 1);

    // The same position again, after the person has scrolled away.
    wheel({0, -400}, {0, -15});
    EXPECT_NE(this->places()["m20"].top, places.at("m20").top);
    EXPECT_EQ(ask(TranscriptPosition::Center{"m20"}).at("m20").top, places.at("m20").top);

    ask(TranscriptPosition::Send{"gone"});
    EXPECT_NEAR(list->scrollPosition + list->visibleShare, 1, 1e-9);
}

TEST_F(MessageScrollingTest, KeysAndWheelScroll) {
    open(messages(1, 300));
    list->forceActiveFocus();
    const auto moved = [&](auto scroll) {
        const auto read = this->read();
        const auto before = places().at(read).top;
        scroll();
        list->ensurePolished();
        const auto after = places();
        return after.contains(read) ? int(after.at(read).top - before) : -1;
    };
    EXPECT_EQ(moved([&] { press(Qt::Key_Up); }), 48);
    EXPECT_EQ(moved([&] { press(Qt::Key_Down); }), -48);
    EXPECT_EQ(moved([&] { press(Qt::Key_PageUp); }), 500 - 48);
    EXPECT_EQ(moved([&] { wheel({0, 33}, {0, 15}); }), 33);
    EXPECT_EQ(moved([&] { wheel({}, {0, 120}); }), 72);
    EXPECT_EQ(moved([&] { wheel({}, {0, -40}); }), -24);
    press(Qt::Key_Home);
    list->ensurePolished();
    EXPECT_EQ(list->scrollPosition, 0);
    press(Qt::Key_End);
    list->ensurePolished();
    EXPECT_NEAR(list->scrollPosition + list->visibleShare, 1, 1e-9);

    // The end of older history isn't the end of the chat.
    shown.followsEnd = false;
    update();
    QSignalSpy latest(list, &MessageList::latestWanted);
    press(Qt::Key_End);
    EXPECT_EQ(latest.count(), 1);
    shown.followsEnd = true;
    update();

    // A step of the wheel is animated, and covers its whole distance.
    list->reducedMotion = false;
    const auto read = this->read();
    const auto before = places().at(read).top;
    wheel({}, {0, 240});
    EXPECT_LT(places().at(read).top, before + 144);
    EVENTUALLY(places().at(read).top == before + 144);
}

TEST_F(MessageScrollingTest, DoesNotScrollInTheMiddleOfALayout) {
    const auto moving = QString(view)
                            .remove("reducedMotion: true")
                            .replace("id: bubble", "id: bubble; Timer { running: true }");
    list = qobject_cast<MessageList*>(show(moving));
    shown.messages = messages(1, 300);
    shown.position.jump(TranscriptPosition::Bottom());
    update();
    const double end = list->scrollPosition;
    list->scrollByKey(Qt::Key_PageUp);
    EVENTUALLY(list->scrollPosition < end);
    // The animation is this much behind when the first new row starts its timer.
    QTest::qSleep(20);
    shown.position.jump(TranscriptPosition::Center{"m100"});
    update();
    EXPECT_TRUE(places().contains("m100"));
}

TEST(SmoothScrollTest, CoversTheWholeDistanceAtAnyFrameRate) {
    for (const int frame : {3, 7, 13, 17, 50}) {
        int moved = 0;
        SmoothScroll smooth([&](int pixels) { moved += pixels; });
        smooth.add(-100);
        for (int time = frame; time < 1000; time += frame)
            if (smooth.state() == SmoothScroll::Running)
                smooth.setCurrentTime(time);
        EXPECT_EQ(moved, -100) << frame;
        EXPECT_EQ(smooth.state(), SmoothScroll::Stopped) << frame;
    }
}
