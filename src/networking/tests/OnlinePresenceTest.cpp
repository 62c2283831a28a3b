#include "OnlinePresence.h"

#include <gtest/gtest.h>

namespace {

/// Two watched people on an open channel, on a clock that only the test advances.
class Presence : public testing::Test {
protected:
    Presence() {
        presence.connect([this](const QString& id, const QStringList& users) {
            requests.push_back({id, users});
            return taken();
        });
        presence.watch(first, hana);
        presence.watch(second, paul);
        clock.advance(100ms);
    }

    static Task<> taken() { co_return; }
    /// Reports to the newest subscription, unless `request` names another.
    void report(const QUuid& user, bool online, int sequence, const QString& request = {}) {
        tell("user_presence_update",
             {{"seq", sequence},
              {"payload",
               QJsonObject{{"user_id", user.toString(QUuid::WithoutBraces)}, {"is_online", online}}}},
             request);
    }
    void tell(const QString& type, QJsonObject message = {}, const QString& request = {}) {
        message["request_id"] = request.isEmpty() ? requests.back().first : request;
        presence.receive(type, message);
    }
    QSet<QUuid> online() const { return presence.online; }

    ManualClock clock;
    const QUuid hana = QUuid::createUuid(), paul = QUuid::createUuid();
    const QUuid first = QUuid::createUuid(), second = QUuid::createUuid(), third = QUuid::createUuid();
    std::vector<std::pair<QString, QStringList>> requests;
    OnlinePresence presence{60s};
};

} // namespace

TEST_F(Presence, SubscribesOnceForAllWatchedPeople) {
    QStringList both{hana.toString(QUuid::WithoutBraces), paul.toString(QUuid::WithoutBraces)};
    both.sort();
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].second, both);

    report(hana, true, 1);
    presence.watch(third, hana);
    presence.watch(first, {});
    clock.advance(1s);
    EXPECT_EQ(requests.size(), 1u);
    EXPECT_EQ(online(), QSet{hana});
    presence.watch(third, {});
    clock.advance(1s);
    EXPECT_EQ(requests.size(), 2u);
    EXPECT_EQ(online(), QSet<QUuid>());
}

TEST_F(Presence, ExpiresAMinuteAfterTheLastReport) {
    report(hana, true, 1);
    clock.advance(30s);
    report(hana, true, 3);
    report(hana, false, 2); // arrives after a newer report
    report(third, true, 4); // not watched
    clock.advance(59s);
    EXPECT_EQ(online(), QSet{hana});
    clock.advance(1s);
    EXPECT_EQ(online(), QSet<QUuid>());
}

TEST_F(Presence, IgnoresReportsOfOldSubscriptions) {
    report(hana, true, 7);
    const auto old = requests.back().first;
    TaskScope scope;
    scope.start(presence.refresh(false)); // as after each ping
    runReadyTasks();
    ASSERT_EQ(requests.size(), 2u);
    report(hana, false, 8, old);
    report(paul, true, 1);
    EXPECT_EQ(online(), QSet({hana, paul}));

    tell("user.presence.invalidated");
    EXPECT_EQ(online(), QSet<QUuid>());
    clock.advance(100ms);
    EXPECT_EQ(requests.size(), 3u);
    report(hana, true, 1);
    tell("user.presence.subscribe", {{"ok", true}});
    EXPECT_EQ(online(), QSet{hana});
    tell("error");
    EXPECT_EQ(online(), QSet<QUuid>());
}
