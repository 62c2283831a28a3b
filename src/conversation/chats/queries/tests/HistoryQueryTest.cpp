#include "HistoryQuery.h"

#include "APIRequest.h"
#include "Chat.h"
#include "SearchHighlight.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

QDateTime at(int day, int hour = 0) {
    return QDateTime(QDate(2025, 3, day), QTime(hour, 0));
}

QStringList marked(const QString& text, const QString& query) {
    QStringList parts;
    for (const auto& [start, length] : searchHighlight(text, query))
        parts.append(text.sliced(start, length));
    return parts;
}

} // namespace

TEST(HistoryQueryTest, BuildsTheRequest) {
    EXPECT_FALSE(HistoryQuery{.text = " \n "}.request("room", {}));

    const HistoryQuery plain{.text = "  two   words\n"};
    EXPECT_EQ(plain.words(), QStringList({"two", "words"}));
    EXPECT_EQ(plain.request({}, {})->path, "/messages/search");
    EXPECT_EQ(plain.request({}, {})->queryParameters, (Parameters{{"q", "two   words"}, {"limit", "50"}}));

    HistoryQuery narrow{.text = "x", .kind = HistoryQuery::Kind::image};
    narrow.filters.sender = MessageFilters::Sender{"maya", "Maya"};
    narrow.filters.start = QDateTime(QDate(2025, 3, 1), QTime(0, 0), Qt::UTC);
    narrow.filters.end = QDateTime(QDate(2025, 3, 2), QTime(0, 0), Qt::UTC);
    Parameters expected{{"q", "x"},
                        {"limit", "50"},
                        {"conversation_id", "room"},
                        {"content_type", "image"},
                        {"sender_id", "maya"},
                        {"after", "2025-02-28T23:59:59.999999Z"},
                        {"before", "2025-03-02T00:00:00Z"}};
    EXPECT_EQ(narrow.request("room", {})->queryParameters, expected);
    expected["before"] = "2025-03-01T12:00:00.5Z";
    EXPECT_EQ(narrow.request("room", "2025-03-01T12:00:00.5Z")->queryParameters, expected);
}

TEST(HistoryQueryTest, FindsChatsByTheirNames) {
    const HistoryQuery query{.text = " omá "};
    Chat chat{.type = "direct", .title = "Tomas Rey"};
    EXPECT_TRUE(query.titleMatch(chat));
    chat.purpose = "task";
    EXPECT_FALSE(query.titleMatch(chat));
}

TEST(HistoryQueryTest, APeriodContainsAtLeastOneDay) {
    MessageFilters filters;
    filters.setDay(at(5, 15), true);
    EXPECT_EQ(filters.start, at(5));
    EXPECT_FALSE(filters.end);
    filters.setDay(at(3, 9), false);
    EXPECT_EQ(filters.start, at(3));
    EXPECT_EQ(filters.end, at(4));
    filters.setDay(at(8), true);
    EXPECT_EQ(filters.start, at(8));
    EXPECT_EQ(filters.end, at(9));
    filters.setDay({}, true);
    EXPECT_FALSE(filters.start);
    EXPECT_EQ(filters.end, at(9));
}

TEST(SearchHighlightTest, MarksTheWordsThatWereFound) {
    const struct {
        QString text, query;
        QStringList marks;
    } cases[] = {
        {u"Café au lait"_s, "cafe", {u"Café"_s}},
        {u"Cafe\u0301 au lait"_s, "CAFE", {u"Cafe\u0301"_s}},
        {u"Café au lait"_s, " au lait\n", {"au lait"}},
        {"abc abc", "abc", {"abc", "abc"}},
        {"aaa", "aa", {"aa"}},
        {"smith ann", "ann smith", {}},
        {u"ＡＢＣ"_s, "bc", {u"ＢＣ"_s}},
        {u"明天见，明天！"_s, u"明天"_s, {u"明天"_s, u"明天"_s}},
        {u"مَرْحَبًا بك"_s, u"مرحبا"_s, {u"مَرْحَبًا"_s}},
        {u"Well 👩‍🚀 done"_s, u"👩‍🚀"_s, {u"👩‍🚀"_s}},
        {"short", "much longer", {}},
        {"any", "  ", {}},
        {"", "x", {}},
    };
    for (const auto& [text, query, marks] : cases)
        EXPECT_EQ(marked(text, query), marks) << qPrintable(text);
}
