#include "HistoryPage.h"
#include "Samples.h"
#include "SharedPart.h"

#include <QDir>
#include <gtest/gtest.h>

namespace {

struct SampleTest : testing::TestWithParam<QString> {};

std::vector<QString> allSamples() {
    std::vector<QString> names;
    for (const auto& file : QDir(SAMPLES).entryInfoList({"*.json"}))
        names.push_back(file.completeBaseName());
    return names;
}

QStringList typesOf(const std::vector<MessagePart>& parts) {
    QStringList types;
    for (const auto& part : parts)
        types += part.type.value_or("none");
    return types;
}

} // namespace

TEST_P(SampleTest, IsWrittenAsItWasRead) {
    const auto json = sampleJson(GetParam());
    ASSERT_FALSE(json.isEmpty());
    const auto message = fromJson<ChatMessage>(json, Keys::snakeCase);
    EXPECT_EQ(compactJson(toJson(message, Keys::snakeCase)), compactJson(json));

    // In the format of the local index.
    const auto stored = encodeJson(message);
    EXPECT_FALSE(stored.contains("message_id"));
    EXPECT_EQ(decodeJson<ChatMessage>(stored), message);
}

INSTANTIATE_TEST_SUITE_P(Messages, SampleTest, testing::ValuesIn(allSamples()), [](const auto& info) {
    return QString(info.param).replace('-', '_').toStdString();
});

TEST(MessageCodingTest, RejectsInvalidFields) {
    const auto good = sampleJson("text");
    const auto with = [&](const QString& key, const QJsonValue& value) {
        auto changed = good;
        changed[key] = value;
        return fromJson<ChatMessage>(changed, Keys::snakeCase);
    };
    EXPECT_EQ(with("pinned", QJsonValue::Null).pinned, std::nullopt);
    EXPECT_EQ(with("pinned", QJsonValue::Null), with("pinned", QJsonValue::Undefined));
    EXPECT_NE(with("reactions", QJsonObject()), with("reactions", QJsonValue::Undefined));
    EXPECT_THROW(with("pinned", "yes"), JsonFailure);
    EXPECT_THROW(with("sequence_id", "1"), JsonFailure);
    EXPECT_THROW(with("content", "text"), JsonFailure);

    const auto metadata = [&](const char* json) { return *with("metadata", parseJson(json)).metadata; };
    EXPECT_EQ(metadata("{}"), ChatMessage::Metadata());
    EXPECT_EQ(metadata(R"({"source": "x", "run_request_id": 5})").source, "x");
    EXPECT_THROW(metadata(R"({"source": 5})"), JsonFailure);
    EXPECT_THROW(metadata(R"({"chat_history": {"title": "x"}})"), JsonFailure);
    EXPECT_EQ(metadata(R"({"quote": {"kind": "post"}})").quote, std::nullopt);
    EXPECT_TRUE(metadata(R"({"group_invitation": {}})").groupInvitation);
    EXPECT_FALSE(
        metadata(R"({"failure_notice": {"actions": [{"destination": "wallet"}, {}]}})").failureNotice);
    EXPECT_TRUE(metadata(R"({"billing_block": {"reason": "x"}})").billingBlock);
}

TEST(MessageCodingTest, ContentSkipsInvalidFields) {
    const auto read = fromText<ChatMessage::Content>;
    EXPECT_EQ(encodeJson(read("{}", Keys::snakeCase)), R"({"parts":[]})");

    const auto typeless = read(R"({"content_type": 5, "text": "a", "ask_message_id": "m", "event_type": "e",
                                   "target_display_name": "Bo", "target_is_vyn": false})",
                               Keys::snakeCase);
    EXPECT_EQ(typeless, (ChatMessage::Content{.text = "a", .eventType = "e"}));

    const auto parts =
        read(R"({"parts": [{"type": "text"}, {"type": "image", "width": "wide"}, 7, {"type": "file"},
                                          {"type": "image", "sticker_id": "no id"},
                                          {"type": "mini_app", "mini_app_id": "a", "app_id": ".hidden"}]})",
             Keys::snakeCase);
    EXPECT_EQ(typesOf(parts.parts), (QStringList{"text", "file"}));
    EXPECT_FALSE(parts.sharedParts);

    const auto transcript = read(R"({"content_type": "voice_transcript", "session_id": "s",
                                     "fragment": {"speaker": "user", "delta": "Hi"}})",
                                 Keys::snakeCase);
    EXPECT_EQ(transcript.sessionId, "s");
    EXPECT_FALSE(transcript.fragment);

    const auto activity =
        read(R"({"content_type": "activity", "event_type": "e", "data": {"duration_seconds": "5"}})",
             Keys::snakeCase);
    EXPECT_EQ(activity.eventType, "e");
    EXPECT_FALSE(activity.data);
}

TEST(MessageCodingTest, IgnoresUnsupportedDecisions) {
    const auto decision = [](const char* type, const char* extra) {
        const auto card =
            QStringLiteral(R"({"question": "?", "options": [], "status": "pending"%1})").arg(extra);
        const auto json = QLatin1String(type) == u"text"
                              ? QStringLiteral(R"({"content_type": "text", "owner_question": %1})").arg(card)
                              : QStringLiteral(R"({"content_type": "%1", %2)").arg(type, card.mid(1));
        return bool(decodeJson<ChatMessage::Content>(json.toUtf8(), Keys::snakeCase).decision);
    };
    EXPECT_TRUE(decision("text", R"(, "version": 1)"));
    EXPECT_FALSE(decision("text", R"(, "version": 2)"));
    EXPECT_FALSE(decision("text", R"(, "version": 1, "kind": "approval")"));
    EXPECT_TRUE(decision("agent_ask", R"(, "kind": "approval")"));
    EXPECT_FALSE(decision("agent_ask", R"(, "kind": "choice")"));
    EXPECT_FALSE(decision("image", R"(, "kind": "approval")"));
}

TEST(MessageCodingTest, CardsKeepTheirOrder) {
    const auto content = sample("text-with-cards").content;
    EXPECT_EQ(typesOf(content.parts), (QStringList{"text", "image", "file"}));
    const auto& shared = *content.sharedParts;
    EXPECT_EQ(shared.size(), 6);
    EXPECT_EQ(std::get<QString>(shared[0].value), "Lunch?");
    EXPECT_EQ(shared[1].card()->id, "card1");
    EXPECT_TRUE(std::holds_alternative<SharedPart::Image>(shared[2].value));
    EXPECT_TRUE(std::holds_alternative<SharedPart::Other>(shared[5].value));
}

TEST(MessageCodingTest, DropsExcessiveAttachmentsAndCards) {
    const std::pair<QByteArray, int> cases[] = {
        {R"({"type": "file", "media_id": "a"},)", 100},
        {R"({"type": "mini_app", "mini_app_id": "1", "app_id": "chess"},)", 20}};
    for (const auto& [part, maximum] : cases) {
        const auto content = decodeJson<MessageContent>(
            R"({"parts": [)" + part.repeated(5000) + R"({"type": "text", "text": "Hi"}]})", Keys::snakeCase);
        EXPECT_EQ(content.sharedParts ? content.sharedParts->size() : content.parts.size(), maximum + 1);
        EXPECT_EQ(content.parts.back().text, "Hi");
    }
}

TEST(HistoryPageTest, ReplacesInvalidMessagesWithPlaceholders) {
    const auto forwardedOften =
        QByteArray(R"({"title": "", "items": [{"content": {"text": ""}, "chat_history": )").repeated(300) +
        "null" + QByteArray("}]}").repeated(300);
    const auto page = fromText<HistoryPage>(R"({
        "messages": [
            {"message_id": "a", "conversation_id": "c", "sequence_id": 1, "content": {"text": "Hi"},
             "author": {"user": {"id": "u"}, "role": "user"}},
            {"message_id": "b", "conversation_id": "c", "sequence_id": 2, "deleted_at": "2026-01-01T00:00:00Z"},
            {"message_id": "no place"}, null,
            {"message_id": "c", "conversation_id": "c", "sequence_id": 3, "content": {"text": "Hi"},
             "author": {"user": {"id": "u"}, "role": "user"}, "metadata": {"chat_history": )" +
                                            forwardedOften + R"(}}],
        "has_more": true, "cursor": "1", "receipt": {"message_id": "a"}})");
    ASSERT_EQ(page.messages.size(), 3);
    EXPECT_EQ(page.messages[0]->content.text, "Hi");
    EXPECT_EQ(page.messages[1]->content, ChatMessage::Content::unavailable());
    EXPECT_EQ(page.messages[2]->content, ChatMessage::Content::unavailable());
    EXPECT_EQ(page.messages[1]->author.role, "system");
    EXPECT_EQ(page.messages[1]->author.name(), "Unknown");
    EXPECT_EQ(page.messages[1]->deletedAt, "2026-01-01T00:00:00Z");
    EXPECT_EQ(page.receipt, std::nullopt);
    EXPECT_EQ(decodeJson<HistoryPage>(encodeJson(page)), page);

    EXPECT_THROW(fromText<HistoryPage>(R"({"messages": []})"), JsonFailure);
    EXPECT_THROW(fromText<HistoryPage>(R"({"messages": [], "has_more": true, "cursor": 1})"), JsonFailure);
}
