#include "MessageListTest.h"

#include <QAbstractEventDispatcher>

TEST_F(MessageListTest, OpensAtItsEnd) {
    open(messages(1, 300));
    const auto places = this->places();
    ASSERT_TRUE(places.contains("m300"));
    EXPECT_GT(places.at("m300").text, 0);
    EXPECT_LT(places.at("m300").text, 500);
    EXPECT_NEAR(list->scrollPosition + list->visibleShare, 1, 1e-9);
}

TEST_F(MessageListTest, StopsItsTimerWhenAllRowsAreMeasured) {
    list = qobject_cast<MessageList*>(show(QString(view).replace("bubble.head + text.implicitHeight", "0")));
    shown.messages = messages(1, 20);
    update();
    EVENTUALLY(QAbstractEventDispatcher::instance()->registeredTimers(list).isEmpty());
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
