#include "Json.h"

#include <QJsonDocument>
#include <gtest/gtest.h>
#include <random>

namespace {

const QByteArray sample = R"( {"id": "a\u00e4\n\"ß", "count": -12, "big": 9223372036854775808, "part": 1.5e-3,
    "list": [true, false, null, [], {}, "", "\ud83d\ude00"], "inner": {"id": {"id": [0, 0.30000000000000004]}}} )";

/// Returns nothing if the text isn't valid JSON.
std::optional<QJsonValue> read(const QByteArray& text) {
    try {
        return JsonDocument(text).root().copy();
    } catch (const JsonFailure&) {
        return std::nullopt;
    }
}

QJsonValue readByQt(const QByteArray& text) {
    return QJsonDocument::fromJson('[' + text + ']').array().first();
}

} // namespace

TEST(JsonDocument, ReadsAllKindsOfValues) {
    EXPECT_EQ(read(sample), readByQt(sample));
    EXPECT_EQ(JsonDocument("1e3").root().integer(), 1000);
    EXPECT_EQ(JsonDocument("-9223372036854775808").root().integer(), std::numeric_limits<qint64>::min());
    EXPECT_EQ(JsonDocument("9223372036854775808").root().integer(), std::nullopt);
    // A lone surrogate, as in a text that was cut within an emoji.
    EXPECT_EQ(JsonDocument(R"("a\ud83d")").root().text(), QString("a") + QChar(0xd83d));
}

TEST(JsonDocument, ReturnsTheRightTextsOfALongDocument) {
    QJsonArray texts;
    for (int number = 0; number < 2000; ++number)
        for (const auto& text : {QString::number(number / 2), QString::number(number % 7), QString()})
            texts.append(text);
    const auto written = compactJson(texts);
    EXPECT_EQ(read(written), readByQt(written));
}

TEST(JsonDocument, FindsKeysInCamelCaseAndSnakeCase) {
    const JsonDocument document(
        R"({"avatarUrl": 1, "avatar_url": 2, "a\u0062": 3, "ab_": 4, "twice": 5, "twice": 6})");
    const auto find = [&](const char* name, bool snakeCase) {
        return document.root().find(name, snakeCase).integer();
    };
    EXPECT_EQ(find("avatarUrl", true), 2);
    EXPECT_EQ(find("avatarUrl", false), 1);
    EXPECT_EQ(find("ab", true), 3);
    EXPECT_EQ(find("twice", false), 6);
    EXPECT_EQ(find("avatar", true), std::nullopt);
}

TEST(JsonDocument, RefusesInvalidJson) {
    for (const char* text : {"",
                             " ",
                             "{",
                             "}",
                             "[",
                             "]",
                             "[1",
                             "[1,",
                             "[1,]",
                             "[,1]",
                             "[1 2]",
                             "1 2",
                             "{1: 2}",
                             "{\"a\"}",
                             "{\"a\": }",
                             "{\"a\": 1,}",
                             "{\"a\" 1}",
                             "{\"a\": 1 \"b\": 2}",
                             "[}",
                             "\"",
                             "\"\\",
                             "\"\\\"",
                             "\"\\x\"",
                             "\"\\u12\"",
                             "\"\\u12g4\"",
                             "\"a\nb\"",
                             "tru",
                             "nulls",
                             "True",
                             "NaN",
                             "-",
                             "+1",
                             "01",
                             "1.",
                             ".5",
                             "1e",
                             "1e+",
                             "0x1",
                             "1e999",
                             "'a'",
                             "// a",
                             "\"\xff\"",
                             "\"\xed\xa0\x80\"",
                             "\"\xc0\x80\""})
        EXPECT_EQ(read(text), std::nullopt) << text;
    EXPECT_EQ(read(QByteArray("1\0", 2)), std::nullopt);
    EXPECT_EQ(read(QByteArray("\"\\\0\"", 4)), std::nullopt);
}

TEST(JsonDocument, DoesNotOverflowTheStack) {
    EXPECT_TRUE(read(QByteArray(500, '[') + QByteArray(500, ']')));
    EXPECT_FALSE(read(QByteArray(1'000'000, '[')));
    EXPECT_FALSE(read(QByteArray("{\"a\":").repeated(100'000)));
}

TEST(JsonDocument, SkipsOnlyValuesThatAreNestedTooDeeply) {
    const auto deep =
        QByteArray("[{\"a]\\\"\": ").repeated(100'000) + "\"]\"" + QByteArray("}]").repeated(100'000);
    const JsonDocument document("[1, " + deep + ", 2]");
    std::vector<std::optional<qint64>> numbers;
    for (const auto value : document.root())
        numbers.push_back(value.integer());
    EXPECT_EQ(numbers, (std::vector<std::optional<qint64>>{1, std::nullopt, 2}));
    EXPECT_TRUE(document.root().copy().isArray());
}

TEST(JsonDocument, AgreesWithQtAboutDamagedTexts) {
    std::mt19937 random;
    for (int round = 0; round < 20'000; ++round) {
        auto text = sample;
        for (auto changes = random() % 3 + 1; changes > 0; --changes) {
            const auto at = qsizetype(random() % size_t(text.size()));
            switch (random() % 4) {
            case 0:
                text.truncate(at + 1);
                break;
            case 1:
                text.remove(at, qsizetype(random() % 4 + 1));
                break;
            case 2:
                text[at] = char(random());
                break;
            default:
                text.insert(at, text.mid(qsizetype(random() % size_t(text.size())), 3));
            }
            if (text.isEmpty())
                break;
        }
        if (const auto value = read(text))
            ASSERT_EQ(*value, readByQt(text)) << text.constData();
    }
}
