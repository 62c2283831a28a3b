#include "MessageList.h"
#include "Awaiting.h"
#include "Clock.h"
#include "Rows.h"
#include "ViewTest.h"

#include <QAbstractEventDispatcher>
#include <QRandomGenerator>
#include <QtTest>

namespace {

constexpr auto view = R"(
import Test

MessageList {
    width: 600
    height: 500
    reducedMotion: true

    component Part: Rectangle {
        required property TranscriptRow row
        implicitHeight: 30
    }

    olderRow: Part {}
    unreadMarker: Part {}
    timeLabel: Part {}
    typingRow: Part {}
    sendRow: Part {}
    messageRow: Item {
        id: bubble
        required property TranscriptRow row
        readonly property real head: row.grouped ? 4 : 26
        implicitHeight: head + text.implicitHeight

        Text {
            id: text
            objectName: "text"
            y: bubble.head
            width: bubble.width
            wrapMode: Text.Wrap
            text: words.text
        }

        RowText {
            id: words
            row: bubble.row
        }
    }
}
)";

class MessageListTest : public ViewTest {
protected:
    MessageListTest() {
        qmlRegisterType<RowText>("Test", 1, 0, "RowText");
        shown.motion = std::make_shared<MessageScroll>();
        shown.heights = std::make_shared<TranscriptMeasurements>();
    }
    void open(std::vector<SharedMessage> messages) {
        list = qobject_cast<MessageList*>(show(view));
        shown.messages = std::move(messages);
        shown.position.jump(TranscriptPosition::Bottom());
        update();
    }
    /// Passes the messages to the list, and updates it as it would be before the next frame.
    void update() {
        shown.ids.clear();
        if (older)
            shown.ids.push_back(TranscriptID::older());
        for (const auto& message : shown.messages)
            shown.ids.push_back(TranscriptID::message(message->messageId));
        if (typing)
            shown.ids.push_back(TranscriptID::typing());
        list->collection = shown;
        list->ensurePolished();
    }
    struct Place {
        double top = 1e6;
        double text = 0;
    };
    /// The positions of the messages' rows and texts on the screen, by message id.
    std::map<QString, Place> places() const {
        std::map<QString, Place> result;
        for (auto* delegate : list->childItems().constFirst()->childItems()) {
            const auto message = delegate->property("row").value<TranscriptRow*>()->message.value();
            if (!delegate->isVisible() || !message)
                continue;
            auto& place = result[(*message)->messageId];
            place.top = std::min(place.top, delegate->mapToItem(list, {}).y());
            if (auto* text = delegate->findChild<QQuickItem*>("text"))
                place.text = text->mapToItem(list, {}).y();
        }
        return result;
    }
    /// The message that has to keep its place: the first one that begins in the upper half, or else the one
    /// that fills it.
    QString read() const {
        const auto places = this->places();
        const double middle = (list->topEdge + list->height() - list->bottomEdge) / 2;
        QString read;
        for (const auto& message : shown.messages) {
            const auto place = places.find(message->messageId);
            if (place == places.end() || (!read.isEmpty() && place->second.top > middle))
                continue;
            // Rows that are prepared above the view don't count, unless nothing follows them.
            read = message->messageId;
            if (place->second.top >= list->topEdge)
                break;
        }
        return read;
    }
    void wheel(QPoint pixels, QPoint angle) {
        static ulong time = 1000;
        const QPointF at(100, 100);
        QWheelEvent event(at, window.mapToGlobal(at), pixels, angle, Qt::NoButton, Qt::NoModifier,
                          Qt::NoScrollPhase, false);
        event.setTimestamp(time += 20);
        QCoreApplication::sendEvent(&window, &event);
        list->ensurePolished();
    }

    MessageList* list = nullptr;
    MessageCollection shown;
    bool older = true;
    bool typing = false;
};

} // namespace

TEST_F(MessageListTest, OpensAtItsEnd) {
    open(messages(1, 300));
    const auto places = this->places();
    ASSERT_TRUE(places.contains("m300"));
    EXPECT_GT(places.at("m300").text, 0);
    EXPECT_LT(places.at("m300").text, 500);
    EXPECT_NEAR(list->scrollPosition + list->visibleShare, 1, 1e-9);
}

TEST_F(MessageListTest, IgnoresPageKeysWhileItIsEmpty) {
    older = false;
    open({});
    list->forceActiveFocus();
    press(Qt::Key_PageUp);
    shown.messages = messages(1, 300);
    update();
    EXPECT_TRUE(places().contains("m300"));
    EXPECT_FALSE(shown.motion->scrolled);
}

TEST_F(MessageListTest, StopsItsTimerWhenAllRowsAreMeasured) {
    list = qobject_cast<MessageList*>(show(QString(view).replace("bubble.head + text.implicitHeight", "0")));
    shown.messages = messages(1, 20);
    update();
    EVENTUALLY(QAbstractEventDispatcher::instance()->registeredTimers(list).isEmpty());
}

TEST_F(MessageListTest, TheMessageBeingReadStaysInPlace) {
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

TEST_F(MessageListTest, FollowsItsEndWhileThatIsVisible) {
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

TEST_F(MessageListTest, ExpandedRowsGrowDownwards) {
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
TEST_F(MessageListTest, StaysAtItsEndWhenTheLastRowGetsTheFocus) {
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

TEST_F(MessageListTest, AFocusedRowStaysVisibleButNotInSight) {
    open(messages(1, 300));
    const auto rows = list->childItems().constFirst()->childItems();
    auto* const last = *std::ranges::max_element(
        rows, {}, [](const QQuickItem* row) { return row->isVisible() ? row->y() : 0; });
    const auto* const row = last->property("row").value<TranscriptRow*>();
    last->forceActiveFocus(Qt::TabFocusReason);
    EXPECT_TRUE(row->nearView);
    list->scrollTo(0.2);
    list->ensurePolished();
    EXPECT_TRUE(last->isVisible());
    EXPECT_FALSE(row->nearView);
}

TEST_F(MessageListTest, ScrollsToTheRequestedPosition) {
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

TEST_F(MessageListTest, KeysAndWheelScroll) {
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

TEST_F(MessageListTest, DoesNotScrollInTheMiddleOfALayout) {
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

TEST_F(MessageListTest, TimeLabelsStayAboveTheirMessages) {
    auto spread = messages(1, 300);
    for (auto& message : spread) {
        auto later = *message;
        later.createdAt = QDateTime::fromSecsSinceEpoch(1'700'000'000 + later.sequenceId * 600, Qt::UTC)
                              .toString(Qt::ISODate);
        message = SharedMessage(later);
    }
    open(spread);
    for (int step = 0; step < 200; ++step) {
        list->scrollByKey(step < 140 ? Qt::Key_Up : Qt::Key_Down);
        list->ensurePolished();
        // Let the list prepare more rows.
        QCoreApplication::processEvents();
        list->ensurePolished();
        std::map<QString, std::vector<double>> times;
        std::map<QString, double> texts;
        for (auto* delegate : list->childItems().constFirst()->childItems()) {
            const auto id = delegate->property("row").value<TranscriptRow*>()->messageId.value();
            if (!delegate->isVisible() || id.isEmpty())
                continue;
            if (delegate->findChild<QQuickItem*>("text"))
                texts[id] = delegate->y();
            else
                times[id].push_back(delegate->y() + delegate->height());
        }
        ASSERT_FALSE(texts.empty());
        ASSERT_EQ(times.size(), texts.size());
        for (const auto& [id, top] : texts)
            ASSERT_EQ(times[id], std::vector{top}) << qPrintable(id);
    }
}

TEST_F(MessageListTest, ReportsTheVisibleMessages) {
    open(messages(1, 300));
    struct Sight {
        QStringList messages;
        bool end;
        bool start;
        int revision;
    };
    std::vector<Sight> sights;
    QObject::connect(list, &MessageList::visibleMessagesChanged, list,
                     [&](const auto&... sight) { sights.push_back({sight...}); });
    EVENTUALLY(!sights.empty());
    EXPECT_EQ(sights.back().messages.last(), "m300");
    EXPECT_TRUE(sights.back().end);
    EXPECT_EQ(sights.back().revision, 1);
    EXPECT_FALSE(shown.motion->bookmark->message.isEmpty());

    press(Qt::Key_Home);
    list->forceActiveFocus();
    press(Qt::Key_Home);
    list->ensurePolished();
    EVENTUALLY(sights.back().start);
    EXPECT_FALSE(sights.back().end);
    EXPECT_EQ(sights.back().messages.first(), "m1");
    EXPECT_EQ(shown.motion->bookmark, (ReadingPosition{"m1", 30}));

    // The same messages are only reported again after a new position.
    const auto count = sights.size();
    wheel({0, -1}, {0, -15});
    shown.position.jump(TranscriptPosition::Top{"m1", 29});
    update();
    EVENTUALLY(sights.size() > count);
    EXPECT_EQ(sights.size(), count + 1);

    // They are also reported again when the rows have changed, because more may have to be loaded.
    shown.messages.push_back(message(301, "out of sight"));
    update();
    EVENTUALLY(sights.size() == count + 2);
}

TEST_F(MessageListTest, ASentMessageReplacesTheOutgoingOne) {
    open(messages(1, 50));
    Outgoing send;
    shown.pending = {send};
    shown.ids.push_back(TranscriptID::send(send.id()));
    list->collection = shown;
    list->ensurePolished();
    EXPECT_NEAR(list->scrollPosition + list->visibleShare, 1, 1e-9);

    shown.pending.clear();
    shown.messages.push_back(message(51, "sent"));
    list->collection = shown;
    list->ensurePolished();
    EXPECT_TRUE(places().contains("m51"));
}

/// Otherwise, other rows would move when the service confirms the message.
TEST_F(MessageListTest, OutgoingMessagesAreGroupedLikeSentOnes) {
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

TEST_F(MessageListTest, ScreenReadersFindTheRowsInOrder) {
    open(messages(1, 300));
    wheel({0, 3000}, {0, 15});
    wheel({0, -1700}, {0, -15});
    const auto inOrder = [&] {
        std::vector<qint64> order;
        for (auto* delegate : list->childItems().constFirst()->childItems())
            if (const auto message = delegate->property("row").value<TranscriptRow*>()->message.value();
                message && delegate->isVisible())
                order.push_back((*message)->sequenceId);
        return order.size() > 10 && std::ranges::is_sorted(order);
    };
    EVENTUALLY(inOrder());
}
