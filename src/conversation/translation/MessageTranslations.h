#pragma once

#include "ChatPart.h"

#include <QUuid>

struct ChatMessage;

/// The translations of messages that the user has requested. They are kept as long as the chat's history.
class MessageTranslations : public ChatPart {
    Q_OBJECT
public:
    enum class State { loading, failed, shown, hidden };
    struct Translation {
        State state = State::loading;
        QString text;
        /// The text that was translated.
        QString source;
        QString language;
        /// Identifies the request.
        QUuid id = QUuid::createUuid();
        bool operator==(const Translation&) const = default;
    };

    explicit MessageTranslations(Conversation& conversation);

    /// Returns nothing if there is no translation, or if the message has changed since.
    std::optional<Translation> of(const ChatMessage& message) const;
    void translate(const ChatMessage& message, const QString& language = preferredLanguage());
    void hide(const ChatMessage& message);

    /// The first language that the user wants to read, as a language tag.
    static QString preferredLanguage();

Q_SIGNALS:
    /// Emitted with the result of a request, for screen readers.
    void answered(const QString& words);

private:
    using Entries = std::map<QString, Translation>;

    template <class Change>
    void edit(Change change);
    Task<> fetch(ChatMessage message, Translation begun);
    bool isStillSo(const ChatMessage& message, const QString& source) const;

    ObservedValue<Entries> entries;
};
