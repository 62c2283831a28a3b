#include "Benchmark.h"
#include "Chat.h"
#include "HistoryPage.h"
#include "MessageTime.h"

#include <QDir>

namespace {

constexpr int messageCount = 5000;

/// Messages of all kinds, as the service sends them.
HistoryPage page() {
    QJsonArray messages;
    const QDir samples(SOURCES "/src/conversation/records/tests/samples");
    while (messages.size() < messageCount) {
        for (const auto& name : samples.entryList({"*.json"})) {
            QFile file(samples.filePath(name));
            if (file.open(QIODevice::ReadOnly))
                messages.append(parseJson(file.readAll()));
        }
    }
    return fromJson<HistoryPage>(QJsonObject{{"messages", messages}, {"has_more", false}}, Keys::snakeCase);
}

const Benchmark decoding("5,000 messages decoded", 50, [] {
    return [body = encodeJson(page(), Keys::snakeCase)] { decodeJson<HistoryPage>(body, Keys::snakeCase); };
});

const Benchmark stored("5,000 stored messages decoded", 50,
                       [] { return [body = encodeJson(page())] { decodeJson<HistoryPage>(body); }; });

const Benchmark previews("5,000 previews", 50, [] {
    return [page = page()] {
        for (const auto& message : page.messages)
            message->preview();
    };
});

const Benchmark inbox("500 chats put in order, with their times", 5, [] {
    QList<Chat> chats;
    const auto now = QDateTime::currentDateTimeUtc();
    for (int number = 0; number < 500; ++number)
        chats.push_back(
            {.conversationId = QString::number(number),
             .type = "group",
             .lastMessageAt = now.addSecs(-number * 7919 % 1'000'000).toString(Qt::ISODateWithMs)});
    return [chats, now] {
        for (const auto& chat : Chat::ordered(chats))
            MessageTime::inboxLabel(QDateTime::fromString(*chat.lastMessageAt, Qt::ISODateWithMs), now);
    };
});

} // namespace
