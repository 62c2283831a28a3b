#include "MessageTime.h"

#include "ChatDecision.h"
#include "Samples.h"

#include <gtest/gtest.h>

namespace {

ChatMessage message(int second, const QString& type = "text") {
    const auto date = QDateTime(QDate(2026, 3, 1), QTime(9, 0), Qt::UTC).addSecs(second);
    return {.createdAt = date.toString(Qt::ISODate),
            .author = {.user = {.id = "u"}, .role = "user"},
            .content = {.contentType = type}};
}

bool isGrouped(const ChatMessage& previous, const ChatMessage& next, bool startsUnread = false) {
    return MessageTime(next, &previous, startsUnread).grouped;
}

/// Replaces the narrow no-break spaces before AM and PM.
QString plain(QString text) {
    return text.replace(QChar(0x202F), ' ');
}

} // namespace

TEST(MessageTimeTest, ShowsATimeAfterAPause) {
    const auto shows = [](const ChatMessage& next, const ChatMessage* previous) {
        return MessageTime(next, previous, false).showTime;
    };
    const auto first = message(0);
    auto timeless = message(0);
    timeless.createdAt = "yesterday";
    EXPECT_TRUE(shows(first, nullptr));
    EXPECT_FALSE(shows(timeless, nullptr));
    EXPECT_FALSE(shows(message(300), &first));
    EXPECT_TRUE(shows(message(301), &first));
    EXPECT_FALSE(shows(message(-1000), &first));
    EXPECT_FALSE(shows(timeless, &first));
    EXPECT_TRUE(shows(first, &timeless));
    EXPECT_TRUE(isGrouped(first, timeless));
    EXPECT_FALSE(isGrouped(first, message(301)));
}

TEST(MessageTimeTest, GroupsMessagesOfTheSameSender) {
    EXPECT_TRUE(isGrouped(message(0), message(10)));
    EXPECT_FALSE(isGrouped(message(0), message(10), true));
    EXPECT_FALSE(isGrouped(message(0, "recalled"), message(10)));
    EXPECT_TRUE(isGrouped(message(0), message(10, "recalled")));
    EXPECT_FALSE(isGrouped(message(0, "activity"), message(10)));
    EXPECT_FALSE(isGrouped(message(0, "tickle"), message(10)));
    EXPECT_FALSE(isGrouped(message(0), message(10, "tickle")));

    auto other = message(10);
    other.author.user.id = "v";
    EXPECT_FALSE(isGrouped(message(0), other));
    auto decision = message(10);
    decision.content.decision = ChatDecision{.question = "?"};
    EXPECT_FALSE(isGrouped(message(0), decision));
    EXPECT_FALSE(isGrouped(decision, message(20)));

    auto one = message(0), two = message(10);
    one.author = {.user = {.id = "a"},
                  .role = "assistant",
                  .assistant = ChatMessage::Author::Assistant{.displayName = "One"}};
    two.author = one.author;
    EXPECT_TRUE(isGrouped(one, two));
    two.author.assistant = ChatMessage::Author::Assistant{.displayName = "Two"};
    EXPECT_FALSE(isGrouped(one, two));
}

TEST(MessageTimeTest, Labels) {
    const QTimeZone paris("Europe/Paris");
    const QLocale english(QLocale::English, QLocale::UnitedStates), german(QLocale::German, QLocale::Germany);
    const QDateTime now(QDate(2026, 3, 10), QTime(15, 30), paris);
    struct Case {
        QDateTime date;
        const char* inbox;
        const char* inboxInGerman;
        const char* message;
    };
    const std::vector<Case> cases = {
        {now.addSecs(-3600), "2:30 PM", "14:30", "Today 2:30 PM"},
        // Still the day before in UTC, but already today in Paris.
        {QDateTime(QDate(2026, 3, 9), QTime(23, 30), Qt::UTC), "12:30 AM", "00:30", "Today 12:30 AM"},
        {QDateTime(QDate(2026, 3, 9), QTime(9, 5), paris), "Yesterday", "Yesterday", "Yesterday 9:05 AM"},
        {now.addDays(-2), "Sun", "So", "Mar 8, 3:30 PM"},
        {now.addDays(-6), "Wed", "Mi", "Mar 4, 3:30 PM"},
        {now.addDays(-7), "3/3/26", "3.3.26", "Mar 3, 3:30 PM"},
        {now.addDays(1), "3/11/26", "11.3.26", "Mar 11, 3:30 PM"},
        {now.addYears(-1), "3/10/25", "10.3.25", "Mar 10, 2025, 3:30 PM"},
    };
    for (const auto& [date, inbox, inboxInGerman, message] : cases) {
        EXPECT_EQ(plain(MessageTime::inboxLabel(date, now, paris, english)), inbox);
        EXPECT_EQ(plain(MessageTime::inboxLabel(date, now, paris, german)), inboxInGerman);
        EXPECT_EQ(plain(MessageTime::label(date, now, paris, english)), message);
    }
}
