#include "ChatDays.h"

#include "ChatHistory.h"
#include "MessageCalendar.h"
#include "StoreTest.h"

#include <random>

namespace {

class ChatDaysTest : public StoreTest {
protected:
    static QDate day(int number) { return QDate(2024, 3, 1).addDays(number); }
    void post(int number, int hour, const QString& role = "user") {
        const QDateTime time(day(number), QTime(hour, 0));
        nora.service.chats.post(*nora.service.world.chats.find(ines),
                                {.author = nora.service.id("ines"),
                                 .content = service::textContent("Hello"),
                                 .role = role,
                                 .created = time.toUTC().toString("yyyy-MM-ddTHH:mm:ss.zzzZ")});
    }
    std::optional<QString> first(int number) {
        return await(store->retainedConversation(ines)->get<ChatDays>().firstMessage(day(number)));
    }

    const QString ines = nora.service.direct("nora", "ines");
};

} // namespace

TEST_F(ChatDaysTest, FindsTheFirstMessageOfEveryDay) {
    // Some days also have invisible messages of tools, some have only those, and some have no messages.
    std::mt19937 random(7);
    const auto upTo = [&](int maximum) { return int(random() % unsigned(maximum + 1)); };
    constexpr int days = 50;
    for (int number = 0; number < days; ++number) {
        for (int step = number % 17 == 3 ? 60 : upTo(6); step > 0; --step)
            post(number, 8, "tool");
        for (int words = upTo(5); words > 0; --words)
            post(number, 12);
    }
    std::map<QDate, QString> expected;
    for (const auto* message : nora.service.chats.history(ines))
        if (message->role != "tool")
            expected.try_emplace(
                QDateTime::fromString(message->created, Qt::ISODateWithMs).toLocalTime().date(), message->id);

    await(store->inbox.load({}));
    open(ines);
    for (int number = -1; number < days; ++number) {
        const auto wanted = expected.find(day(number));
        EXPECT_EQ(first(number), wanted == expected.end() ? std::nullopt : std::optional(wanted->second))
            << number;
    }
}

TEST_F(ChatDaysTest, OnlyRequestsMissingMessages) {
    for (int number = 0; number < 150; ++number)
        post(number, 12);
    await(store->inbox.load({}));
    const auto conversation = open(ines);
    const auto before = requests(messagesRoute);
    EXPECT_TRUE(first(149));
    EXPECT_FALSE(first(200));
    EXPECT_EQ(requests(messagesRoute), before);
    EXPECT_TRUE(first(3));
    EXPECT_LE(requests(messagesRoute), before + 4);

    server().fault("GET", messagesRoute, {.kind = service::Fault::refused, .status = 503});
    EXPECT_THROW(first(3), std::exception);
    EXPECT_TRUE(first(149));
}

TEST(MessageCalendarTest, KnowsTheFirstMessageOfADay) {
    const auto message = [](const char* id, qint64 sequence, const char* time) {
        return ChatMessage{.messageId = id, .sequenceId = sequence, .createdAt = time};
    };
    auto deleted = message("deleted", 1, "2025-03-05T12:00:00Z");
    deleted.deletedAt = "2025-03-06T12:00:00Z";
    const MessageCalendar calendar({deleted, message("late", 4, "2025-03-05T12:00:00Z"),
                                    message("early", 3, "2025-03-05T12:00:00.5Z"),
                                    message("next", 9, "2025-05-05T12:00:00Z"), message("never", 9, "soon")});
    EXPECT_EQ(calendar.targets,
              (std::map<QDate, QString>{{QDate(2025, 3, 5), "early"}, {QDate(2025, 5, 5), "next"}}));
    EXPECT_EQ(calendar.months(), std::vector({QDate(2025, 3, 1), QDate(2025, 5, 1)}));
}
