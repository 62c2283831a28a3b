#include "NotificationInbox.h"
#include "StoreTest.h"

#include <QTest>
#include <gmock/gmock.h>

using service::Fault;
using testing::ElementsAre;

namespace {

const QByteArray noticesRoute = "/api/v1/notifications/inbox";
const QByteArray readRoute = "/api/v1/notifications/inbox/read";
const QByteArray clearRoute = "/api/v1/notifications/inbox/clear";

class NotificationInboxTest : public testing::Test {
protected:
    void notify(const QString& title) {
        nora.service.notices.add({.account = nora.service.id("nora"),
                                  .source = "activity",
                                  .subject = title,
                                  .title = title,
                                  .created = nora.service.world.stamp(std::chrono::seconds(++notices))});
    }
    void load(bool older = false) { await(inbox.load({.older = older})); }
    /// The titles, with a star after those of unread notices.
    QStringList shown() const {
        QStringList titles;
        for (const auto& row : inbox.rows.value())
            titles += row.title + (row.isRead ? "" : "*");
        return titles;
    }
    service::Server& server() { return nora.service.server; }
    size_t requests() { return server().requests("GET", noticesRoute).size(); }

    int notices = 0;
    ManualClock clock;
    SignedInUser nora;
    NotificationInbox& inbox = nora.session().get<NotificationInbox>();
};

} // namespace

TEST_F(NotificationInboxTest, LoadsPageAfterPage) {
    for (int number = 1; number <= 70; ++number)
        notify(QString::number(number));
    load();
    EXPECT_EQ(inbox.count, 30);
    EXPECT_EQ(inbox.unread, 70);
    load(true);
    EXPECT_EQ(inbox.count, 60);
    // A new notice has moved the service's pages, so loading starts again at the first one.
    notify("71");
    load(true);
    EXPECT_EQ(inbox.count, 30);
    EXPECT_EQ(shown().front(), "71*");
    load(true);
    load(true);
    EXPECT_EQ(inbox.count, 71);
    EXPECT_FALSE(inbox.more);
    const auto sent = requests();
    load(true);
    EXPECT_EQ(requests(), sent);
}

TEST_F(NotificationInboxTest, MarksANoticeAsReadOnceConfirmed) {
    notify("One");
    notify("Two");
    load();
    server().fault("POST", readRoute, {.kind = Fault::refused, .status = 503, .times = 1});
    await(inbox.markRead(inbox.rows.value().back()));
    EXPECT_THAT(shown(), ElementsAre("Two*", "One*"));
    EXPECT_NE(inbox.error, "");
    await(inbox.retry());
    EXPECT_EQ(inbox.error, "");
    await(inbox.markRead(inbox.rows.value().back()));
    EXPECT_THAT(shown(), ElementsAre("Two*", "One"));
    EXPECT_EQ(inbox.unread, 1);
    await(inbox.markRead(inbox.rows.value().back()));
    EXPECT_EQ(server().requests("POST", readRoute).size(), 2);
}

TEST_F(NotificationInboxTest, RepeatedClearingKeepsNewNotices) {
    notify("One");
    load();
    await(inbox.apply(NotificationInbox::Action::read, QUuid::createUuid()));
    EXPECT_THAT(shown(), ElementsAre("One"));
    EXPECT_EQ(inbox.unread, 0);

    // The service clears the notices, but its response is lost. Trying again must not clear newer ones.
    server().fault("POST", clearRoute, {.kind = Fault::handledThenCut});
    await(inbox.apply(NotificationInbox::Action::clear, QUuid::createUuid()));
    EXPECT_NE(inbox.error, "");
    EXPECT_FALSE(inbox.updating);
    server().removeFault("POST", clearRoute);
    notify("Two");
    await(inbox.retry());
    EXPECT_THAT(shown(), ElementsAre("Two*"));
    EXPECT_EQ(inbox.error, "");
}

TEST_F(NotificationInboxTest, ReloadsOnceForSeveralEvents) {
    EVENTUALLY((clock.advance(50ms), requests() == 1));
    auto& events = nora.session().get<ChatEvents>();
    for (int number = 0; number < 5; ++number) {
        Q_EMIT events.received(ChatEvent("notification.created"));
        clock.advance(200ms);
        runReadyTasks();
    }
    Q_EMIT events.received(ChatEvent("message.created"));
    EXPECT_EQ(requests(), 1);
    notify("One");
    EVENTUALLY((clock.advance(50ms), inbox.unread == 1));
    EXPECT_EQ(requests(), 2);

    // Events may be more frequent than responses.
    server().fault("GET", noticesRoute, {.kind = Fault::delayed, .span = 50ms});
    notify("Two");
    for (int event = 0; event < 200 && inbox.unread != 2; ++event) {
        Q_EMIT events.received(ChatEvent("notification.created"));
        clock.advance(450ms);
        QTest::qWait(5);
    }
    EXPECT_EQ(inbox.unread, 2);
}
