#pragma once

#include "Json.h"

#include <QString>
#include <QStringList>
#include <boost/describe.hpp>
#include <optional>
#include <vector>

/// A range in a text, in UTF-16 code units. In JSON, it is [location, length].
struct TextRange {
    qsizetype location = 0;
    qsizetype length = 0;
    qsizetype end() const { return location + length; }
    bool operator==(const TextRange&) const = default;
};

template <>
struct JsonCodec<TextRange> {
    static TextRange read(const JsonValue& value, Keys keys);
    static QJsonValue write(const TextRange& range, Keys keys);
};

/// A person that the composer suggests for a mention, or everyone.
struct ChatMentionCandidate {
    QString id;
    QString displayName;
    std::optional<QString> username;

    bool isEveryone() const { return id == u"all"; }
    QString insertionText() const;
    bool operator==(const ChatMentionCandidate&) const = default;
};

/// The text of a draft and the people mentioned in it. A mention lasts as long as its text is unchanged and
/// isn't part of a longer name. If an edit restores the text, it also restores the mention.
struct ChatMentionDraft {
    struct Token {
        TextRange range;
        QString text;
        QString userId;
        bool operator==(const Token&) const = default;
        BOOST_DESCRIBE_CLASS(Token, (), (range, text, userId), (), ())
    };
    /// The mention that is being typed: from its "@" to the caret.
    struct Query {
        TextRange range;
        QString text;
        bool operator==(const Query&) const = default;
    };

    QString text;
    std::vector<Token> tokens;
    TextRange selection;
    /// Mentions that edits have removed. They are restored when the edit is undone, or when the text is
    /// pasted.
    std::vector<Token> lost;

    bool operator==(const ChatMentionDraft&) const = default;

    /// Restores a stored draft, without the tokens that don't match its text.
    static ChatMentionDraft restoring(const QString& text, std::vector<Token> tokens);
    /// Updates the mentions after an edit. `text` is the whole new text.
    void updateText(const QString& text);
    std::optional<Query> query() const;
    /// Replaces the query with mentions. Returns false if there is no query or no candidate.
    bool insert(const std::vector<ChatMentionCandidate>& candidates);
    /// The ids of the mentioned people, without duplicates.
    QStringList mentions() const;

    static bool containsAllMention(const QString& text);
    /// Changes each "@all" in a text so that it no longer mentions everyone.
    static QString quoted(const QString& text);
};
