#include "Json.h"

#include <gtest/gtest.h>

namespace {

enum class Role { user, assistant, other };
BOOST_DESCRIBE_ENUM(Role, user, assistant, other)

enum class Kind { plain, agentMail };
BOOST_DESCRIBE_ENUM(Kind, plain, agentMail)

struct Author {
    QString userId;
    Role role = Role::user;
    bool operator==(const Author&) const = default;
};
BOOST_DESCRIBE_STRUCT(Author, (), (userId, role))

struct Message {
    QString messageId;
    qint64 sequenceId = 0;
    Author author;
    bool isDefault = false;
    std::optional<QString> avatarUrl;
    std::optional<bool> pinned;
    std::optional<std::vector<Author>> mentions;
    std::optional<std::map<QString, QStringList>> reactions;
    std::optional<QString> activeID;
    bool operator==(const Message&) const = default;
};
BOOST_DESCRIBE_STRUCT(Message, (),
                      (messageId, sequenceId, author, isDefault, avatarUrl, pinned, mentions, reactions,
                       activeID))

struct Everything {
    int number = 0;
    double factor = 0;
    QUuid id;
    QUrl link;
    QDateTime date;
    QByteArray data;
    QJsonObject extra;
    QSet<QString> marks;
    std::set<int> numbers;
    QMap<QString, int> counts;
    Kind kind = Kind::plain;
    std::optional<Kind> other;
    bool operator==(const Everything&) const = default;
};
BOOST_DESCRIBE_STRUCT(Everything, (),
                      (number, factor, id, link, date, data, extra, marks, numbers, counts, kind, other))

struct Page {
    LenientList<std::vector<Author>> rows;
};
BOOST_DESCRIBE_STRUCT(Page, (), (rows))

struct Reply {
    QString text;
    std::optional<int> count;
};

} // namespace

template <>
inline constexpr auto jsonNames<Message> = std::to_array<JsonName>({{"isDefault", "default"}});
template <>
inline constexpr std::optional<Role> jsonUnknown<Role> = Role::other;
template <>
inline constexpr auto jsonNames<Kind> = std::to_array<JsonName>({{"agentMail", "agent_mail"}});

template <>
struct JsonCodec<Reply> {
    static Reply read(const JsonValue& value, Keys keys) {
        const JsonReader object(value, keys);
        return {.text = object.required<QString>(object.has("replyText") ? "replyText" : "text"),
                .count = object.readable<int>("count")};
    }
    static QJsonValue write(const Reply& reply, Keys keys) {
        JsonWriter object(keys);
        object.set("replyText", reply.text);
        object.set("count", reply.count);
        return object.object;
    }
};

namespace {

const QByteArray full = R"({
    "message_id": "m1", "sequence_id": 9007199254740993, "author": {"user_id": "u1", "role": "assistant"},
    "default": true, "avatar_url": "a", "pinned": null, "active_id": "x", "unknown_key": [1],
    "mentions": [{"userId": "u2", "role": "robot"}], "reactions": {"a_b": ["u1"]}})";

QString failureOf(const QByteArray& text, const QByteArray& from, const QByteArray& to) {
    auto changed = text;
    EXPECT_TRUE(from.isEmpty() || text.contains(from));
    changed.replace(from, to);
    try {
        decodeJson<Message>(changed, Keys::snakeCase);
        return QStringLiteral("decoded");
    } catch (const JsonFailure& failure) {
        return failure.path + ' ' + failure.problem;
    }
}

} // namespace

TEST(Json, ReadsKeysInSnakeCaseAndCamelCase) {
    const auto message = decodeJson<Message>(full, Keys::snakeCase);
    const Message expected{.messageId = "m1",
                           .sequenceId = 9007199254740993,
                           .author = {"u1", Role::assistant},
                           .isDefault = true,
                           .avatarUrl = "a",
                           .mentions = {{{"u2", Role::other}}},
                           .reactions = {{{"a_b", {"u1"}}}}};
    EXPECT_EQ(message, expected);
    EXPECT_EQ(decodeJson<Message>(encodeJson(message)), expected);
    EXPECT_EQ(decodeJson<Message>(encodeJson(message, Keys::snakeCase), Keys::snakeCase), expected);
}

TEST(Json, OmitsEmptyOptionals) {
    const Message message{.messageId = "m", .sequenceId = 1, .activeID = "x"};
    EXPECT_EQ(encodeJson(message, Keys::snakeCase),
              R"({"active_id":"x","author":{"role":"user","user_id":""},"default":false,)"
              R"("message_id":"m","sequence_id":1})");
}

TEST(Json, ReportsThePathOfAnError) {
    const struct {
        QByteArray from, to;
        QString failure;
    } cases[] = {
        {"9007199254740993", "\"1\"", "sequenceId is not an integer"},
        {"9007199254740993", "1.5", "sequenceId is not an integer"},
        {"9007199254740993", "1e30", "sequenceId is not an integer"},
        {"9007199254740993", "true", "sequenceId is not an integer"},
        {"\"m1\"", "1", "messageId is not a text"},
        {"\"m1\"", "null", "messageId is not a text"},
        {"\"message_id\"", "\"message\"", "messageId is missing"},
        {"\"default\": true", "\"default\": 1", "default is not true or false"},
        {"\"default\": true,", "", "default is missing"},
        {"\"pinned\": null", "\"pinned\": \"yes\"", "pinned is not true or false"},
        {"\"u2\"", "2", "mentions[0].userId is not a text"},
        {"[\"u1\"]", "[\"u1\", 2]", "reactions.a_b[1] is not a text"},
    };
    for (const auto& [from, to, failure] : cases)
        EXPECT_EQ(failureOf(full, from, to).toStdString(), failure.toStdString());
    EXPECT_TRUE(failureOf("", "", "").contains("no JSON"));
    EXPECT_TRUE(failureOf("{\"message_id\": ", "", "").contains("no JSON"));
    EXPECT_EQ(failureOf("[]", "", ""), " is not an object");
}

TEST(Json, ConvertsEveryTypeOfFieldBackAndForth) {
    const Everything value{.number = -3,
                           .factor = 0.1,
                           .id = QUuid::createUuid(),
                           .link = QUrl("https://example.com/a%20b?c=%C3%A4"),
                           .date = QDateTime(QDate(2025, 1, 31), QTime(9, 30, 0, 123), Qt::UTC),
                           .data = QByteArray("\0\xff", 2),
                           .extra = {{"snake_key", 1.5}},
                           .marks = {"a", "b"},
                           .numbers = {2, 1},
                           .counts = {{"a_b", 1}},
                           .kind = Kind::agentMail};
    for (const auto keys : {Keys::asNamed, Keys::snakeCase})
        EXPECT_EQ(decodeJson<Everything>(encodeJson(value, keys), keys), value);
    EXPECT_EQ(toJson(value).toObject()["kind"], "agent_mail");
    EXPECT_EQ(toJson(value).toObject()["date"], 760008600.123);
    EXPECT_THROW(decodeJson<int>("3000000000"), JsonFailure);
    EXPECT_THROW(decodeJson<Kind>("\"agentMail\""), JsonFailure);
    EXPECT_THROW(decodeJson<QUuid>("\"1\""), JsonFailure);
}

TEST(Json, LimitsTheNumberOfMarksOnALetter) {
    const std::pair<QString, QString> cases[] = {
        {u"Bấ\u0323t kỳ, ཧྐྵྨླྺྼྻྂ, שָׁ֑לוֹם ❤️"_qs, u"Bấ\u0323t kỳ, ཧྐྵྨླྺྼྻྂ, שָׁ֑לוֹם ❤️"_qs},
        {"a" + QString("\u0F7C").repeated(100) + "b\u0301" + QString("\u0300").repeated(9),
         "a" + QString("\u0F7C").repeated(8) + "b\u0301" + QString("\u0300").repeated(7)},
    };
    for (const auto& [written, read] : cases)
        EXPECT_EQ(fromJson<QString>(QJsonValue(written)), read) << written.toStdString();
}

TEST(Json, ConvertsSingleValues) {
    EXPECT_EQ(decodeJson<QString>(encodeJson(QString("ä\"\n"))), "ä\"\n");
    EXPECT_EQ(decodeJson<bool>(" true\n"), true);
    EXPECT_EQ(encodeJson(false), "false");
    EXPECT_EQ(decodeJson<qint64>(encodeJson(std::numeric_limits<qint64>::min())),
              std::numeric_limits<qint64>::min());
    EXPECT_EQ(decodeJson<std::optional<int>>("null"), std::nullopt);
    EXPECT_THROW(decodeJson<int>("1,2"), JsonFailure);
}

TEST(Json, SkipsInvalidRowsOfLenientLists) {
    const auto page = decodeJson<Page>(
        R"({"rows": [{"user_id": "a", "role": "user"}, {"user_id": 1}, 2, {"user_id": "b", "role": "user"}]})",
        Keys::snakeCase);
    ASSERT_EQ(page.rows.size(), 2u);
    EXPECT_EQ(page.rows[1].userId, "b");
    EXPECT_THROW(decodeJson<Page>(R"({"rows": {}})"), JsonFailure);
}

TEST(Json, UsesTheCodecOfAType) {
    const auto replies = decodeJson<QList<Reply>>(
        R"([{"reply_text": "a", "count": 2}, {"text": "b", "count": "2"}])", Keys::snakeCase);
    EXPECT_EQ(encodeJson(replies, Keys::snakeCase), R"([{"count":2,"reply_text":"a"},{"reply_text":"b"}])");
}
