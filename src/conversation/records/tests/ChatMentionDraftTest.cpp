#include "Draft.h"

#include <QElapsedTimer>
#include <gtest/gtest.h>

namespace {

const ChatMentionCandidate ann{.id = "u1", .displayName = "Ann"};
const ChatMentionCandidate bob{.id = "u2", .displayName = "Bob"};
const ChatMentionCandidate everyone{.id = "all", .displayName = "Everyone"};

/// "|" stands for the caret.
ChatMentionDraft typed(QString text) {
    const auto caret = text.indexOf('|');
    text.remove(caret, 1);
    auto draft = ChatMentionDraft::restoring(text, {});
    draft.selection = {caret, 0};
    return draft;
}

QString shown(const ChatMentionDraft& draft) {
    return QString(draft.text).insert(draft.selection.location, '|');
}

} // namespace

TEST(ChatMentionDraft, InsertsAMentionInPlaceOfTheQuery) {
    const std::tuple<QString, std::vector<ChatMentionCandidate>, QString> cases[] = {
        {"hi @An|", {ann}, "hi @Ann |"},    {"hi @An|, ok", {ann}, "hi @Ann|, ok"},
        {"@An| rest", {ann}, "@Ann |rest"}, {"@An|\nrest", {ann}, "@Ann|\nrest"},
        {"你好@An|", {ann}, "你好 @Ann |"}, {"@|", {ann, ann, bob}, "@Ann @Bob |"},
        {"@|.b", {ann}, "@Ann |.b"},        {"𠀨@An|", {ann}, "𠀨 @Ann |"},
    };
    for (const auto& [before, people, after] : cases) {
        auto draft = typed(before);
        EXPECT_TRUE(draft.insert(people)) << qPrintable(before);
        EXPECT_EQ(shown(draft), after);
        for (const auto& token : draft.tokens)
            EXPECT_EQ(draft.text.mid(token.range.location, token.range.length), token.text);
    }
    auto draft = typed("@|");
    draft.insert({everyone, bob});
    EXPECT_EQ(draft.text, "@all @Bob ");
    EXPECT_EQ(draft.mentions(), QStringList{"u2"});
}

TEST(ChatMentionDraft, FindsNoQueryInOtherTexts) {
    for (const QString text : {"mail@an|", "@a b|", "hello|", "@an!|"})
        EXPECT_FALSE(typed(text).query()) << qPrintable(text);
    auto draft = typed("@An|, ok");
    draft.insert({ann});
    EXPECT_FALSE(draft.query()) << "The mention is complete.";
}

TEST(ChatMentionDraft, AMentionCanBeReplacedByAnother) {
    auto draft = typed("@|");
    draft.insert({{.id = "u3", .displayName = "Ann Lee"}});
    draft.selection = {4, 0};
    EXPECT_TRUE(draft.insert({ann}));
    EXPECT_EQ(draft.text, "@Ann Lee ");
    EXPECT_EQ(draft.mentions(), QStringList{"u1"});
}

TEST(ChatMentionDraft, KeepsAMentionOnlyWhileItsNameIsUnchanged) {
    const std::tuple<QString, bool> cases[] = {
        {"@Ann", true}, {"@Ann.", true},   {"@Ann.x", false}, {"@Annx", false},
        {"@An", false}, {"x @Ann ", true}, {"x@Ann", false},  {"@Ann 😀", true},
    };
    for (const auto& [text, kept] : cases) {
        auto draft = typed("@|");
        draft.insert({ann});
        draft.updateText(text);
        EXPECT_EQ(draft.tokens.size(), kept ? 1u : 0u) << qPrintable(text);
    }
}

TEST(ChatMentionDraft, RestoresAMentionWithItsText) {
    const std::pair<QStringList, size_t> cases[] = {
        {{"", "hi @Ann"}, 1},             // cut and pasted, or undone
        {{"hi @An", "hi @Ann"}, 1},       // a letter too many deleted
        {{"hi @Annx", "hi @Ann"}, 1},     // or added
        {{"", "hi @Annx"}, 0},            // another name
        {{"hi @Ann.x", "hi @Ann. x"}, 1}, // separated from the next word
        {{"", "hi Ann"}, 0},
        {{"hi ", "hi @Ann and @Ann"}, 2},
    };
    for (const auto& [texts, count] : cases) {
        auto draft = typed("hi @|");
        draft.insert({ann});
        for (const auto& text : texts)
            draft.updateText(text);
        EXPECT_EQ(draft.tokens.size(), count) << qPrintable(texts.join(", "));
        for (const auto& token : draft.tokens)
            EXPECT_EQ(draft.text.mid(token.range.location, token.range.length), token.text);
    }
}

TEST(ChatMentionDraft, DoesNotConfusePeopleOfTheSameName) {
    const ChatMentionCandidate otherAnn{.id = "u3", .displayName = "Ann"};
    const ChatMentionCandidate annLee{.id = "u4", .displayName = "Ann Lee"};
    auto draft = typed("@|");
    draft.insert({ann});
    draft.updateText("@");
    // The list is offered again, although the name is already complete.
    draft.updateText("@Ann");
    EXPECT_TRUE(draft.query());
    EXPECT_TRUE(draft.insert({otherAnn}));
    EXPECT_EQ(draft.mentions(), QStringList{"u3"});
    EXPECT_EQ(draft.tokens.size(), 1u);
    draft.updateText("");
    draft.updateText("@Ann ");
    EXPECT_EQ(draft.mentions(), QStringList{"u3"});

    draft.updateText("@");
    draft.insert({annLee, ann, otherAnn});
    const auto written = draft;
    draft.updateText("");
    draft.updateText(written.text);
    EXPECT_EQ(draft.tokens, written.tokens);
}

TEST(ChatMentionDraft, FindsTheEditIfTheCaretWasElsewhere) {
    const std::tuple<QString, QString, QString> cases[] = {
        {"|ab @Ann", "b @Ann", "|b @Ann"},       // the Delete key
        {"@Ann cd|", "x @Ann cd", "x |@Ann cd"}, // an undo away from the caret
        {"👍🏽 @Ann|", "👍 @Ann", "👍| @Ann"},
        {"🇩🇪🇫🇷 @Ann|", "🇩🇪 @Ann", "🇩🇪| @Ann"},
    };
    for (const auto& [before, text, after] : cases) {
        auto draft = typed(before);
        draft.tokens = {{{draft.text.indexOf('@'), 4}, "@Ann", "u1"}};
        draft.updateText(text);
        EXPECT_EQ(shown(draft), after);
        ASSERT_EQ(draft.tokens.size(), 1u) << qPrintable(before);
        EXPECT_EQ(draft.tokens[0].range.location, text.indexOf('@'));
    }

    const QString pasted(100'000, 'a');
    QElapsedTimer timer;
    timer.start();
    auto draft = typed("|" + pasted);
    draft.updateText(pasted.mid(1) + "b");
    EXPECT_FALSE(draft.query());
    EXPECT_LT(timer.elapsed(), 5000); // The time must not grow with the square of the length.
}

TEST(ChatMentionDraft, RestoresOnlyTokensThatMatch) {
    const auto draft = ChatMentionDraft::restoring(
        "hello @Ann",
        {{{6, 4}, "@Ann", "u1"}, {{0, 5}, "@Bob", "u2"}, {{7, 3}, "Ann", "u3"}, {{9, 40}, "x", "u4"}});
    EXPECT_EQ(draft.mentions(), QStringList{"u1"});
    EXPECT_EQ(draft.selection.location, 10);
}

TEST(ChatMentionDraft, DetectsMentionsOfEveryone) {
    for (const QString text : {"@all", "hi @ALL!", "(@all)", "@all."})
        EXPECT_TRUE(ChatMentionDraft::containsAllMention(text)) << qPrintable(text);
    for (const QString text : {"a@all", "@allan", "@all.x"})
        EXPECT_FALSE(ChatMentionDraft::containsAllMention(text)) << qPrintable(text);
    EXPECT_EQ(ChatMentionDraft::quoted("hi @All"), "hi ＠All");
}

TEST(Draft, IsStoredCompletely) {
    Draft draft{.text = "hi @Ann",
                .linkPreview = MessageLink{.url = "https://example.com"},
                .tokens = {{{3, 4}, "@Ann", "u1"}},
                .parentId = "m1",
                .files = {Attachment{.url = QUrl("file:///tmp/a.png"), .recordedSeconds = 1.5}}};
    EXPECT_EQ(decodeJson<Draft>(encodeJson(draft)), draft);
    draft.voiceAlternative =
        VoiceAlternative{VoiceAlternative::Transcript{QUuid::createUuid(), "text", {}, {}}};
    EXPECT_EQ(decodeJson<Draft>(encodeJson(draft)), draft);
    draft.voiceAlternative = VoiceAlternative{draft.files.front()};
    EXPECT_EQ(decodeJson<Draft>(encodeJson(draft)), draft);
    EXPECT_THROW(decodeJson<Draft>(R"({"text":"","tokens":[],"files":[]})"), JsonFailure);
}

TEST(Draft, HasAPreviewInOneLine) {
    const Attachment picture{.url = QUrl("file:///a.png")};
    const Attachment recording{.url = QUrl("file:///a.m4a"), .recordedSeconds = 3};
    EXPECT_EQ(Draft{.text = " hi "}.preview(), " hi ");
    EXPECT_EQ((Draft{.text = " ", .files = {picture, recording}}.preview()), "Photo");
    EXPECT_EQ((Draft{.files = {recording}}.preview()), "Voice message");
    EXPECT_EQ((Draft{.parentId = "m"}.preview()), "Reply");
    EXPECT_FALSE(Draft{}.preview());
}
