#include "MessageListTest.h"

#include <QRandomGenerator>
#include <QtTest>

/// The message that is being read keeps its place when other rows or the size of the list change.
using ReadingPlaceTest = MessageListTest;

TEST_F(ReadingPlaceTest, TheMessageBeingReadStaysInPlace) {
    open(messages(1000, 200));
    int first = 1000;
    int next = 1200;
    QRandomGenerator random(7);
    const auto any = [&](int below) { return random.bounded(below); };
    for (int change = 0; change < 500; ++change) {
        // Stay away from the ends of the list, because it can't scroll beyond them to keep the place.
        shown.position.jump(TranscriptPosition::Center{shown.messages[shown.messages.size() / 2]->messageId});
        update();
        wheel({0, any(300) - 150}, {0, 15});

        const auto read = this->read();
        ASSERT_FALSE(read.isEmpty());
        const auto before = places().at(read);
        const int kind = any(9);
        const auto at = shown.messages.begin() + any(int(shown.messages.size()));
        switch (kind) {
        case 0:
            first -= 5;
            std::ranges::copy(messages(first, 5), std::inserter(shown.messages, shown.messages.begin()));
            break;
        case 1:
            shown.messages.push_back(message(next++, "new"));
            break;
        case 2:
        case 3:
            if ((*at)->messageId != read)
                *at = message(int((*at)->sequenceId), QString("changed ").repeated(any(100) + 1));
            break;
        case 4:
            if ((*at)->messageId != read)
                shown.messages.erase(at);
            break;
        case 5:
            if (before.top < list->topEdge)
                break; // its text begins above the view, and a new width changes the line breaks
            list->setWidth(300 + any(600));
            break;
        case 6:
            list->setHeight(400 + any(200));
            break;
        case 7:
            typing = !typing;
            shown.firstUnread = (*at)->messageId;
            break;
        case 8:
            list->topEdge = any(30);
            list->bottomEdge = any(60);
            break;
        }
        update();
        ASSERT_EQ(places()[read].text, before.text) << "change " << change << " of kind " << kind;
    }
}

TEST_F(ReadingPlaceTest, FollowsItsEndWhileThatIsVisible) {
    open(messages(1, 100));
    shown.messages.push_back(message(101, "new"));
    update();
    EXPECT_TRUE(places().contains("m101"));

    // A message that is still being written grows upwards.
    const auto streamed = places().at("m101").text;
    shown.messages.back() = message(101, QString("more ").repeated(300));
    update();
    EXPECT_LT(places().at("m101").text, streamed - 50);
    EXPECT_NEAR(list->scrollPosition + list->visibleShare, 1, 1e-9);

    // While text is being selected, it stays under the mouse.
    const auto selected = places().at("m101").text;
    QTest::mousePress(&window, Qt::LeftButton, {}, {300, 300});
    shown.messages.push_back(message(102, "meanwhile"));
    update();
    EXPECT_EQ(places().at("m101").text, selected);
    QTest::mouseRelease(&window, Qt::LeftButton, {}, {300, 300});
    EVENTUALLY(list->scrollPosition + list->visibleShare > 1 - 1e-9);
    shown.messages.pop_back();
    update();

    wheel({0, 200}, {0, 15});
    const auto read = this->read();
    const auto place = places().at(read).text;
    shown.messages.push_back(message(102, "not seen"));
    update();
    EXPECT_EQ(places().at(read).text, place);

    // Close to its end, the list also follows it when the typing row appears or the composer grows.
    const auto nearEnd = [&] {
        press(Qt::Key_End);
        list->ensurePolished();
        wheel({0, 60}, {0, 15});
        return list->scrollPosition + list->visibleShare;
    };
    list->forceActiveFocus();
    EXPECT_LT(nearEnd(), 1);
    typing = true;
    update();
    EXPECT_NEAR(list->scrollPosition + list->visibleShare, 1, 1e-9);
    EXPECT_LT(nearEnd(), 1);
    list->bottomEdge = 40;
    update();
    EXPECT_NEAR(list->scrollPosition + list->visibleShare, 1, 1e-9);
    typing = false;
    update();

    // A part of the older history doesn't follow its end.
    list->forceActiveFocus();
    press(Qt::Key_End);
    shown.followsEnd = false;
    update();
    shown.messages.push_back(message(103, "not followed"));
    update();
    EXPECT_LT(list->scrollPosition + list->visibleShare, 1);
}

TEST_F(ReadingPlaceTest, ExpandedRowsGrowDownwards) {
    auto all = messages(1, 40);
    all.back() = message(40, "folded");
    open(all);
    const auto place = places().at("m40").top;
    list->anchorHere();
    shown.messages.back() = message(40, QStringLiteral("unfolded ").repeated(400));
    update();
    EXPECT_EQ(places().at("m40").top, place);
    EXPECT_LT(list->scrollPosition + list->visibleShare, 1);
}

/// For example, when a menu returns the focus to the message that it has changed.
TEST_F(ReadingPlaceTest, StaysAtItsEndWhenTheLastRowGetsTheFocus) {
    open(messages(1, 40));
    const auto end = [&] {
        list->ensurePolished();
        return list->scrollPosition + list->visibleShare;
    };
    const auto rows = list->childItems().constFirst()->childItems();
    auto* const last = *std::ranges::max_element(
        rows, {}, [](const QQuickItem* row) { return row->isVisible() ? row->y() : 0; });
    auto* const text = last->findChild<QQuickItem*>("text");
    text->setProperty("text", "grown " + QStringLiteral("more ").repeated(60));
    last->forceActiveFocus(Qt::TabFocusReason);
    EXPECT_NEAR(end(), 1, 1e-9);
    text->setProperty("text", "grown " + QStringLiteral("more ").repeated(120));
    EXPECT_NEAR(end(), 1, 1e-9);

    // Moving the focus to the last message scrolls to the end, too.
    list->forceActiveFocus();
    press(Qt::Key_Up);
    EXPECT_LT(end(), 1);
    last->forceActiveFocus(Qt::TabFocusReason);
    EXPECT_NEAR(end(), 1, 1e-9);
}
