#pragma once

#include "Json.h"

#include <QString>
#include <QStringList>
#include <boost/describe.hpp>
#include <optional>
#include <vector>

/// A stretch of a text, in the units that QString counts. Written as [location, length].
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

/// Someone whom the composer offers for a mention.
struct ChatMentionCandidate {
    QString id;
    QString displayName;
    std::optional<QString> username;

    bool isEveryone() const { return id == u"all"; }
    QString insertionText() const;
    bool operator==(const ChatMentionCandidate&) const = default;
};

/// The text that is being written, with the people mentioned in it. A mention lasts while its exact text
/// stands there and no name goes on beside it. Where an edit puts that text back, it is that mention again.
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
    /// Mentions that edits have taken away. Undoing, or pasting what was cut, brings them back.
    std::vector<Token> lost;

    bool operator==(const ChatMentionDraft&) const = default;

    /// From a stored text: keeps the tokens that still match it.
    static ChatMentionDraft restoring(const QString& text, std::vector<Token> tokens);
    /// An edit anywhere in the text, given the whole new text.
    void updateText(const QString& text);
    std::optional<Query> query() const;
    /// Puts mentions in the place of the query. False when there is none.
    bool insert(const std::vector<ChatMentionCandidate>& candidates);
    /// Each mentioned person once, in order.
    QStringList mentions() const;

    static bool containsAllMention(const QString& text);
    /// The text with each mention of everyone made harmless.
    static QString quoted(const QString& text);
};
