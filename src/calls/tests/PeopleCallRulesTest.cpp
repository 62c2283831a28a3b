#include "PeopleCallRules.h"
#include "CallAudioMonitor.h"
#include "CallConnection.h"

#include <gtest/gtest.h>

using Action = PeopleCallRules::Action;
using Kind = PeopleCallSignal::Kind;

namespace {

PeopleCallSignal from(const QString& device, Kind kind, std::optional<QString> to = {}) {
    return {.kind = kind, .sender = {"chat", device}, .userID = "hana", .toDeviceID = std::move(to)};
}

} // namespace

TEST(PeopleCallRules, ACallOnlyReactsToTheDeviceThatItIsBoundTo) {
    struct Case {
        PeopleCallSignal signal;
        std::optional<QString> bound;
        bool negotiating;
        Action action;
    };
    const Case cases[] = {
        {from("z", Kind::join), {}, false, Action::offer},
        {from("a", Kind::join), {}, false, Action::join},
        {from("z", Kind::join), {}, true, Action::ignore},
        {from("z", Kind::join, "other"), {}, false, Action::ignore},
        {from("m", Kind::join), {}, false, Action::ignore},
        {from("z", Kind::join), "a", false, Action::ignore},
        {from("z", Kind::offer, "m"), {}, false, Action::answer},
        {from("z", Kind::offer, "m"), "z", true, Action::ignore},
        {from("z", Kind::answer, "m"), "z", true, Action::applyAnswer},
        {from("z", Kind::answer, "m"), "z", false, Action::ignore},
        {from("z", Kind::leave), "z", true, Action::remoteLeft},
        {from("z", Kind::leave), {}, false, Action::ignore},
        {from("z", Kind::decline, "m"), {}, false, Action::declined},
        {from("z", Kind::decline, "m"), "z", false, Action::ignore},
    };
    for (const auto& [signal, bound, negotiating, action] : cases) {
        PeopleCallRules rules;
        EXPECT_EQ(rules.action(signal,
                               {{.local = {"chat", "m"}, .remoteDevice = bound, .negotiating = negotiating}}),
                  action)
            << &signal - &cases[0].signal;
    }
    PeopleCallRules rules;
    EXPECT_EQ(rules.action(from("z", Kind::join), {{.local = {"another", "m"}}}), Action::ignore);
}

TEST(PeopleCallRules, ACallRingsOnlyOnce) {
    PeopleCallRules rules;
    EXPECT_EQ(rules.action(from("a", Kind::join), {}), Action::ring);
    EXPECT_EQ(rules.action(from("a", Kind::join), {}), Action::ignore);
    rules.retryLookup({"chat", "a"});
    EXPECT_EQ(rules.action(from("a", Kind::join), {}), Action::ring);

    EXPECT_EQ(rules.action(from("late", Kind::leave), {}), Action::ignore);
    EXPECT_EQ(rules.action(from("late", Kind::join), {}), Action::ignore);
    EXPECT_EQ(rules.action(from("b", Kind::join, "m"), {}), Action::ignore);

    EXPECT_FALSE(rules.answeredElsewhere(from("phone", Kind::join), "hana"));
    EXPECT_FALSE(rules.answeredElsewhere(from("phone", Kind::join, "c"), "nora"));
    EXPECT_EQ(rules.answeredElsewhere(from("phone", Kind::join, "c"), "hana"), (PeopleCallID{"chat", "c"}));
    EXPECT_EQ(rules.action(from("c", Kind::join), {}), Action::ignore);
    EXPECT_EQ(rules.answeredElsewhere(from("phone", Kind::offer, "d"), "hana"), (PeopleCallID{"chat", "d"}));
}

TEST(CallConnection, ASecondLossDoesNotExtendTheDeadline) {
    CallConnection connection;
    const Clock::time_point start{1h};
    EXPECT_TRUE(connection.connect(start));
    EXPECT_EQ(connection.disconnect(start), start + 15s);
    EXPECT_FALSE(connection.disconnect(start + 10s));
    EXPECT_FALSE(connection.ready());
    EXPECT_TRUE(connection.connect(start + 14s));
    EXPECT_EQ(connection.disconnect(start + 20s), start + 35s);
    EXPECT_FALSE(connection.connect(start + 35s));
}

TEST(CallAudioMonitor, DetectsAStoppedMicrophone) {
    CallAudioMonitor monitor;
    const auto stalls = [&](std::optional<quint64> sent, quint64 received, bool muted = false) {
        return monitor.sample({.sent = sent, .received = received, .muted = muted});
    };
    EXPECT_FALSE(stalls(5, 10));
    EXPECT_FALSE(stalls(5, 20));
    EXPECT_TRUE(stalls(5, 30));
    EXPECT_FALSE(stalls(5, 30)) << "no sound arrives from the other side, either";
    EXPECT_FALSE(stalls(5, 40));
    EXPECT_TRUE(stalls(5, 50));
    EXPECT_FALSE(stalls(5, 60, true));
    EXPECT_FALSE(stalls(5, 70));
    EXPECT_FALSE(stalls(5, 80));
    EXPECT_FALSE(stalls(6, 90));
}
