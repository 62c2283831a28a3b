#include "LiveAppend.h"
#include "LiveCallEventParser.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::SizeIs;

namespace {

/// Returns the events in these lines as "id type text", or "unreadable" for an invalid event.
QStringList told(const QStringList& lines) {
    LiveCallEventParser parser;
    QStringList events;
    for (const auto& line : lines) {
        try {
            if (const auto event = parser.append(line))
                events += event->id + ' ' + event->type + ' ' + event->text.value_or("-");
        } catch (const std::exception&) {
            events += "unreadable";
        }
    }
    return events;
}

} // namespace

TEST(LiveEvents, ReadsTheStreamLineByLine) {
    const QString note = R"(data: {"type":"note","text":"hi"})";
    const std::pair<QStringList, QStringList> cases[] = {
        {{"id: 7", note, ""}, {"7 note hi"}},
        {{"id:7", R"(data:{"type":"note","id":"9"})", ""}, {"7 note -"}},
        {{"id:  7", note, ""}, {" 7 note hi"}},
        {{"id: 7", R"(data: {"type":"note",)", R"(data: "text":"hi"})", ""}, {"7 note hi"}},
        {{"id: 7", "event: update", note, ""}, {"7 note hi"}},
        {{"id: 7", "event: ping", note, "", note, ""}, {"7 note hi"}},
        {{note, "", "id: 7", ": comment", "retry: 10", "data", "", note, ""}, {"7 note hi"}},
        {{"id: 7", "data: [1]", "", "data: {", "", note, ""}, {"unreadable", "unreadable", "7 note hi"}},
    };
    for (const auto& [lines, events] : cases)
        EXPECT_EQ(told(lines), events) << qPrintable(lines.join('|'));
}

TEST(LiveEvents, SplitsTextsForTheVoiceBetweenCharacters) {
    const auto sizes = [](const QString& text) {
        std::vector<qsizetype> sizes;
        QString whole;
        for (const auto& piece : liveContextChunks(text)) {
            sizes.push_back(piece.toUtf8().size());
            whole += piece;
        }
        EXPECT_EQ(whole, text);
        return sizes;
    };
    const QString family = "👩‍👩‍👧‍👦";
    EXPECT_THAT(sizes({}), SizeIs(0));
    EXPECT_THAT(sizes(QString(500, 'a')), ElementsAre(500));
    EXPECT_THAT(sizes(QString(501, 'a')), ElementsAre(500, 1));
    EXPECT_THAT(sizes(QString(490, 'a') + family + 'b'), ElementsAre(490, 26));
    // One character of 601 bytes.
    EXPECT_THAT(sizes("xe" + QString(300, QChar(0x301))), ElementsAre(1, 499, 102));
}
