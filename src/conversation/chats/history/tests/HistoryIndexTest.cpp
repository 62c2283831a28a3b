#include "HistoryIndex.h"

#include "Database.h"
#include "Files.h"

#include <QTemporaryDir>
#include <gmock/gmock.h>
#include <random>
#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using testing::ElementsAre;

namespace {

ChatMessage message(qint64 sequence, const QString& text = "Hello") {
    return {.messageId = "m" + QString::number(sequence),
            .conversationId = "room",
            .sequenceId = sequence,
            .author = {.role = "user"},
            .content = {.contentType = "text", .text = text}};
}

/// The messages in this range, with older ones before them.
HistoryPage page(qint64 first, qint64 last, const QString& text = "Hello") {
    HistoryPage page{.hasMore = first > 1,
                     .cursor = first > 1 ? std::optional(QString::number(first)) : std::nullopt,
                     .historyClearedSeq = 0,
                     .historyMembershipId = "stay"};
    for (auto sequence = first; sequence <= last; ++sequence)
        page.messages.push_back(message(sequence, text));
    return page;
}

[[noreturn]] void writeForever(const QString& directory) noexcept {
    HistoryIndex index(directory);
    for (int turn = 0;; ++turn) {
        index.save(page(1, 40 + turn % 3, "turn " + QString::number(turn)), "room");
        if (turn % 4 == 0)
            index.save({}, "other");
        if (turn % 5 == 0)
            index.invalidate("m20", "room", true);
    }
}

class HistoryIndexTest : public testing::Test {
protected:
    /// The first and last sequence id, the number of messages and the cursor.
    using Kept = std::tuple<qint64, qint64, size_t, QString>;
    Kept kept(int limit = 5000) {
        const auto page = index.page("room", limit);
        if (!page || page->messages.empty())
            return {};
        EXPECT_EQ(page->hasMore, page->cursor.has_value());
        return {page->messages.front()->sequenceId, page->messages.back()->sequenceId, page->messages.size(),
                page->cursor.value_or(QString())};
    }
    QStringList found(const QString& words, HistoryIndex::Scope scope = {},
                      HistoryQuery::Kind kind = HistoryQuery::Kind::all, const MessageFilters& filters = {}) {
        QStringList ids;
        for (const auto& [conversation, matches] :
             index.matches(words.split(' '), {{"room", scope}, {"other", {}}}, kind, filters, false))
            for (const auto& match : matches)
                ids.append(match.row->messageId);
        return ids;
    }

    /// The number that a query returns.
    qint64 number(Database::Literal sql) {
        Database database(file, "");
        auto rows = database.select(sql);
        return rows.next() ? rows.integer(0) : -1;
    }
    void expectSound() {
        Database database(file, "");
        auto rows = database.select("PRAGMA integrity_check");
        ASSERT_TRUE(rows.next());
        EXPECT_EQ(rows.text(0), "ok");
        EXPECT_NO_THROW(database.run("INSERT INTO terms(terms) VALUES ('integrity-check')"));
        EXPECT_EQ(number("SELECT COUNT(*) FROM terms_content WHERE id NOT IN (SELECT rowid FROM messages)"),
                  0);
    }

    QTemporaryDir folder;
    const QString file = folder.filePath("account/history.sqlite");
    HistoryIndex index{folder.filePath("account")};
};

} // namespace

TEST_F(HistoryIndexTest, CreatesNoFileBeforeTheFirstPage) {
    EXPECT_FALSE(index.page("room", 150));
    EXPECT_FALSE(index.conversation(Files::hashedName("room")));
    EXPECT_TRUE(found("hello").isEmpty());
    index.invalidate("m1", "room", true);
    index.remove("room");
    EXPECT_FALSE(QFile::exists(folder.filePath("account")));
}

TEST_F(HistoryIndexTest, FindsTextsThatAnOlderVersionHasFolded) {
    index.save(page(1, 1, "Işık, Hauptstraße"), "room");
    {
        Database database(file, "");
        database.run("UPDATE terms SET text = 'isık, hauptstraße'");
        // Earlier versions only set this number if it isn't positive.
        ASSERT_LE(database.version(), 0);
        database.setVersion(1);
    }
    HistoryIndex next(folder.filePath("account"));
    for (const QString word : {"işik", "strasse"})
        EXPECT_EQ(next.matches({word}, {{"room", {}}}, HistoryQuery::Kind::all, {}, false).size(), 1)
            << qPrintable(word);
}

TEST_F(HistoryIndexTest, RestoresThePageUnchanged) {
    auto saved = page(11, 20);
    saved.historyClearedSeq = 4;
    saved.receipt = Delivery{};
    saved.messages.back() = [] {
        auto rich = message(20, "Grüße 👋");
        rich.reactions = ChatMessage::Reactions{{"👍", {"nora"}}};
        rich.content.parts = {{.type = "image", .url = "https://content.example/1", .width = 40}};
        return rich;
    }();
    index.save(saved, "room");
    EXPECT_EQ(index.page("room", 150), saved);
    EXPECT_EQ(index.page("room", 10), saved);
    EXPECT_EQ(kept(9), Kept(12, 20, 9, "12"));
    EXPECT_EQ(index.conversation(Files::hashedName("room")), "room");

    index.remove("room");
    EXPECT_FALSE(index.page("room", 150));
    expectSound();
}

TEST_F(HistoryIndexTest, OmitsInvisibleMessages) {
    auto saved = page(1, 6);
    saved.historyClearedSeq = 1;
    const auto change = [&](size_t place, auto edit) {
        auto changed = *saved.messages[place];
        edit(changed);
        saved.messages[place] = changed;
    };
    change(1, [](ChatMessage& message) { message.conversationId = "other"; });
    change(2, [](ChatMessage& message) { message.deletedAt = "2025-01-31T09:30:00Z"; });
    change(3, [](ChatMessage& message) { message.author.role = "tool"; });
    change(4, [](ChatMessage& message) { message.content = {.contentType = "recalled"}; });
    index.save(saved, "room");
    EXPECT_EQ(kept(), Kept(5, 6, 2, ""));
    EXPECT_EQ(number("SELECT COUNT(*) FROM terms"), 1);
}

// The result must not depend on whether the previous page is still in memory.
TEST_F(HistoryIndexTest, JoinsPages) {
    struct Case {
        const char* name;
        std::vector<HistoryPage> pages;
        Kept kept;
    };
    auto cleared = page(31, 40);
    cleared.historyClearedSeq = 30;
    auto returned = page(31, 40);
    returned.historyMembershipId = "another stay";
    auto shorter = page(21, 30);
    shorter.messages.erase(shorter.messages.begin() + 3);
    const std::vector<Case> cases = {
        {"newer, overlapping", {page(11, 30), page(21, 40)}, {11, 40, 30, "11"}},
        {"newer, adjoining", {page(11, 30), page(31, 40)}, {11, 40, 30, "11"}},
        {"newer, behind a gap", {page(11, 30), page(32, 40)}, {32, 40, 9, "32"}},
        {"older ones loaded", {page(21, 40), page(11, 40)}, {11, 40, 30, "11"}},
        {"everything loaded", {page(21, 40), page(1, 40)}, {1, 40, 40, ""}},
        {"older ones given up", {page(1, 40), page(21, 41)}, {1, 41, 41, ""}},
        {"a message gone", {page(11, 30), shorter}, {11, 30, 19, "11"}},
        {"cleared", {page(11, 30), cleared}, {31, 40, 10, "31"}},
        {"left and joined again", {page(11, 30), returned}, {31, 40, 10, "31"}},
        {"emptied", {page(11, 30), HistoryPage{.historyMembershipId = "stay"}}, {}},
    };
    for (const auto& test : cases)
        for (const bool interrupted : {false, true}) {
            SCOPED_TRACE(test.name);
            index.remove("room");
            for (const auto& page : test.pages) {
                index.save(page, "room");
                // Makes the index forget the previous page.
                if (interrupted)
                    index.save({}, "other");
            }
            EXPECT_EQ(kept(), test.kept);
            expectSound();
        }
}

TEST_F(HistoryIndexTest, WritesOnlyChanges) {
    index.save(page(1, 10), "room");
    auto next = page(1, 11);
    next.messages[4] = message(5, "Goodbye");
    index.save(next, "room");
    EXPECT_EQ(index.page("room", 150), next);
    EXPECT_EQ(number("SELECT COUNT(*) FROM messages WHERE rowid > 10"), 2);
    EXPECT_EQ(found("goodbye"), QStringList("m5"));
    EXPECT_EQ(found("hello").size(), 10);
    expectSound();
}

TEST_F(HistoryIndexTest, WritesOnlyChangesWhenChatsAlternate) {
    const auto other = [](qint64 last) {
        auto messages = page(1, last);
        for (auto& message : messages.messages) {
            auto moved = *message;
            moved.conversationId = "other";
            message = moved;
        }
        return messages;
    };
    for (const qint64 last : {10, 11, 12}) {
        index.save(page(1, last), "room");
        index.save(other(last), "other");
    }
    EXPECT_EQ(number("SELECT COUNT(*) FROM messages WHERE rowid > 20"), 4);
}

TEST_F(HistoryIndexTest, RemovesChangedMessages) {
    const auto saved = page(11, 20);
    index.save(saved, "room");
    index.invalidate("m15", "room", false);
    index.invalidate("unknown", "room", true);
    EXPECT_EQ(kept(), Kept(11, 20, 9, "11"));
    index.save(saved, "room");
    EXPECT_EQ(kept(), Kept(11, 20, 10, "11"));

    index.invalidate("m15", "room", true);
    EXPECT_EQ(kept(), Kept(16, 20, 5, "16"));
    index.save(saved, "room");
    EXPECT_EQ(kept(), Kept(11, 20, 10, "11"));
    index.invalidate("m20", "room", true);
    EXPECT_FALSE(index.page("room", 150));
    expectSound();
}

TEST_F(HistoryIndexTest, KeepsTheNewestFiveThousand) {
    index.save(page(1, 5000), "room");
    EXPECT_EQ(kept(6000), Kept(1, 5000, 5000, ""));
    index.save(page(4990, 5002), "room");
    EXPECT_EQ(kept(6000), Kept(3, 5002, 5000, "3"));
    EXPECT_EQ(found("hello").size(), 500);
    EXPECT_EQ(found("hello").first(), "m5002");
}

TEST_F(HistoryIndexTest, FindsWordsInAnyScript) {
    const QStringList texts = {
        "The Café opens at nine",        // 1
        "say \"cheese\" OR NOT",         // 2
        "Ｆｕｌｌ ｗｉｄｔｈ ﾊﾞﾅﾅ",      // 3
        "明天开会讨论报告",              // 4
        "Ελληνικά, Ёлка и чай",          // 5
        "हिन्दी में संदेश",                   // 6
        "한국어 메시지",                 // 7
        "STRASSE und straße",            // 8
        "بِسْمِ الله",                      // 9
        "ok 👩‍👩‍👧 x",       // 10
        "100% of_it C:\\dir; DROP TABLE" // 11
    };
    HistoryPage saved;
    for (int place = 0; place < texts.size(); ++place)
        saved.messages.push_back(message(place + 1, texts[place]));
    index.save(saved, "room");

    const std::vector<std::pair<QString, QStringList>> cases = {
        {"cafe", {"m1"}},
        {"CAFÉ", {"m1"}},
        {"nine the", {"m1"}},
        {"nine ten", {}},
        {"at", {"m1"}},
        {"\"cheese\"", {"m2"}},
        {"\"", {"m2"}},
        {"or not", {"m2"}},
        {"cheese*", {}},
        {"che* OR nine", {}},
        {"text:nine", {}},
        {"NEAR(cheese)", {}},
        {"full width", {"m3"}},
        {"バナナ", {"m3"}},
        {"ハナナ", {}},
        {"ｃａｆｅ", {"m1"}},
        {"开会", {"m4"}},
        {"报告 明", {"m4"}},
        {"讨论报告", {"m4"}},
        {"ελληνικα", {"m5"}},
        {"елка", {"m5"}},
        {"हिन्दी", {"m6"}},
        {"हन्दी", {}},
        {"국어", {"m7"}},
        {"국", {"m7"}},
        {"straße", {"m8"}},
        {"strasse", {"m8"}},
        {"بسم", {"m9"}},
        {"👩‍👩‍👧", {"m10"}},
        {"👩", {"m10"}},
        {"100%", {"m11"}},
        {"of%it", {}},
        {"drop", {"m11"}},
        {"';--", {}},
        {QString("nine") + QChar(QChar::Null), {"m1"}},
    };
    for (const auto& [words, ids] : cases)
        EXPECT_EQ(found(words), ids) << words.toStdString();
}

TEST_F(HistoryIndexTest, AppliesScopeAndFilters) {
    HistoryPage saved = page(1, 4, "A note");
    saved.historyMembershipId = "stay";
    auto photo = message(5, "A note");
    photo.author.user.id = "hana";
    photo.createdAt = "2025-01-31T09:30:00Z";
    photo.content.parts = {{.type = "image_content", .filename = "Sunset.jpg"}};
    saved.messages.push_back(photo);
    index.save(saved, "room");

    using Kind = HistoryQuery::Kind;
    const auto noon = [](int day) { return QDateTime(QDate(2025, 1, day), QTime(12, 0), Qt::UTC); };
    EXPECT_EQ(found("sunset"), QStringList("m5"));
    EXPECT_EQ(found("note", {}, Kind::image), QStringList("m5"));
    EXPECT_EQ(found("note", {}, Kind::text).size(), 5);
    EXPECT_EQ(found("note", {}, Kind::file), QStringList());
    EXPECT_EQ(found("note", {}, Kind::all, {.sender = MessageFilters::Sender{"hana", "Hana"}}),
              QStringList("m5"));
    EXPECT_EQ(found("note", {}, Kind::all, {.start = noon(30), .end = noon(31)}), QStringList("m5"));
    EXPECT_EQ(found("note", {}, Kind::all, {.start = noon(31)}), QStringList());

    EXPECT_EQ(found("note", {.cleared = 1, .before = 4}), QStringList({"m3", "m2"}));
    EXPECT_EQ(found("note", {.before = 4, .excluded = {"m2"}}), QStringList({"m3", "m1"}));
    EXPECT_EQ(found("note", {.membership = "stay"}).size(), 5);
    EXPECT_EQ(found("note", {.membership = "another"}), QStringList());
}

// The missing messages are loaded from the service.
TEST_F(HistoryIndexTest, APageStopsAtAMessageThatCannotBeDecoded) {
    HistoryIndex(folder.filePath("account")).save(page(1, 5), "room");
    Database(file, "").run("UPDATE messages SET body = '{' WHERE seq = 3");
    EXPECT_EQ(kept(), Kept(4, 5, 2, "4"));
    EXPECT_EQ(found("hello").size(), 4);
    index.save(page(4, 6), "room");
    EXPECT_EQ(kept(), Kept(4, 6, 3, "4"));
    index.save(page(1, 6), "room");
    EXPECT_EQ(kept(), Kept(1, 6, 6, ""));

    Database(file, "").run("UPDATE messages SET body = '{' WHERE seq = 6");
    EXPECT_FALSE(index.page("room", 150));
}

TEST_F(HistoryIndexTest, ReplacesADamagedFile) {
    const auto damages = std::to_array<std::pair<const char*, std::function<void(QByteArray&)>>>({
        {"no database", [](QByteArray& content) { content.fill('x'); }},
        {"cut off", [](QByteArray& content) { content.truncate(content.size() / 2); }},
        {"empty", [](QByteArray& content) { content.clear(); }},
        {"damaged behind its first page",
         [](QByteArray& content) {
             content.replace(4096, content.size() - 4096, QByteArray(content.size() - 4096, 'x'));
         }},
    });
    for (const auto& [name, damage] : damages) {
        SCOPED_TRACE(name);
        const auto directory = folder.filePath(QString::fromUtf8(name));
        HistoryIndex(directory).save(page(1, 500), "room");
        auto content = *Files::read(directory + "/history.sqlite");
        damage(content);
        Files::write(directory + "/history.sqlite", content);

        HistoryIndex index(directory);
        EXPECT_NO_THROW(index.page("room", 150));
        index.save(page(1, 10), "room");
        EXPECT_EQ(index.page("room", 150), page(1, 10));
        EXPECT_EQ(HistoryIndex(directory).page("room", 150), page(1, 10));
    }
}

TEST_F(HistoryIndexTest, KeepsTheOldPageOnAFullDisk) {
    index.save(page(1, 10), "room");
    ::signal(SIGXFSZ, SIG_IGN);
    rlimit before;
    ::getrlimit(RLIMIT_FSIZE, &before);
    const rlimit full{.rlim_cur = 200'000, .rlim_max = before.rlim_max};
    ::setrlimit(RLIMIT_FSIZE, &full);
    EXPECT_THROW(index.save(page(1, 1000, "Too much"), "room"), DatabaseFailure);
    EXPECT_EQ(index.page("room", 150), page(1, 10));
    ::setrlimit(RLIMIT_FSIZE, &before);

    index.save(page(1, 1000, "Enough room"), "room");
    EXPECT_EQ(kept(), Kept(1, 1000, 1000, ""));
    expectSound();
}

TEST_F(HistoryIndexTest, StaysConsistentIfTheProgramIsKilled) {
    std::mt19937 random(1);
    // On a busy computer, writers may be killed before they have written anything. Each round gives them more
    // time.
    size_t written = 0;
    for (int end = 0; end < 30 || (written < 20 && end < 300); ++end) {
        const auto writer = ::fork();
        if (writer == 0)
            writeForever(folder.filePath("account"));
        std::this_thread::sleep_for(std::chrono::milliseconds(20 + random() % 100 + 3 * end));
        ::kill(writer, SIGKILL);
        ::waitpid(writer, nullptr, 0);
        if (!QFile::exists(file))
            continue;

        written = std::get<2>(kept()); // creates the tables if the writer was killed before it could
        expectSound();
        // All messages of a page, or none.
        EXPECT_LE(number("SELECT COUNT(DISTINCT text) FROM terms"), 1);
    }
    EXPECT_GE(written, 20u);
}
