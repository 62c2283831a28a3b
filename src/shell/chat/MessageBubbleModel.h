#pragma once

#include "ChatStore.h"
#include "MessageFeature.h"
#include "TranscriptRow.h"

/// What the row of a message says.
class MessageBubbleModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(TranscriptRow*, row)
    OBSERVED(Conversation*, room)
    OBSERVED(ChatStore*, store)
    /// The list does not move.
    OBSERVED(bool, still)

    /// Of the message that the row shows. Other versions of it change nothing that belongs to the row.
    DERIVED(QString, messageId)
    /// Stands in the place of a bubble: an event in the chat, an approval that was decided. Empty for
    /// other messages.
    DERIVED(QString, line)
    /// A call between people that has ended.
    DERIVED(bool, call)
    DERIVED(bool, own)
    DERIVED(bool, direct)
    /// The text can be selected. While the list moves that would only cost time.
    DERIVED(bool, selectable)
    /// For `MessageContent`.
    DERIVED(QVariantList, elements)
    DERIVED(QString, avatarName)
    DERIVED(QString, avatarUrl)
    /// There is something to tell of who wrote the message.
    DERIVED(bool, hasProfile)
    /// The picture stands that far below the row's top, beside the bubble.
    DERIVED(int, avatarTop)
    /// The most that a bubble takes of the list's width.
    DERIVED(int, widest)
    /// The whole row in words.
    DERIVED(QString, summary)
    /// What stands above the message.
    DERIVED(QString, preface)

public:
    MessageBubbleModel();

private:
    /// It is the user's newest message, under which its receipt stands. Apart, so that what is written later
    /// changes nothing else of the row.
    ObservedValue<bool> latest;

    /// The property's value follows the message that the row shows.
    template <class T, class Value>
    void derive(ObservedValue<T>& property, Value value);
    ShownMessage shown() const;
    QVariantMap lineElement() const;
    QVariantList elementsOf(const ChatMessage& message) const;
    bool showsAuthor(const ChatMessage& message) const;
};
