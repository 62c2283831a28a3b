#pragma once

#include "ChatStore.h"
#include "MessageFeature.h"
#include "TranscriptRow.h"

/// The texts and properties of a message's row.
class MessageBubbleModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(TranscriptRow*, row)
    OBSERVED(Conversation*, conversation)
    OBSERVED(ChatStore*, store)
    /// The list isn't scrolling.
    OBSERVED(bool, still)

    /// The id of the message that the row shows. It stays the same when the message is edited.
    DERIVED(QString, messageId)
    /// Shown instead of a bubble, for events and decided approvals. Empty for other messages.
    DERIVED(QString, line)
    /// A call between people that has ended.
    DERIVED(bool, call)
    DERIVED(bool, own)
    DERIVED(bool, direct)
    /// The text can be selected. Disabled while scrolling, because it costs time.
    DERIVED(bool, selectable)
    /// The elements for `MessageContent`.
    DERIVED(QVariantList, elements)
    DERIVED(QString, avatarName)
    DERIVED(QString, avatarUrl)
    /// The sender has a profile that can be shown.
    DERIVED(bool, hasProfile)
    /// The distance between the top of the row and the sender's picture.
    DERIVED(int, avatarTop)
    /// The maximum width of a bubble in this list.
    DERIVED(int, widest)
    /// The row as text, for screen readers.
    DERIVED(QString, summary)
    /// The text above the message: the time, and whether the new messages begin here.
    DERIVED(QString, preface)

public:
    MessageBubbleModel();

private:
    /// The receipt is shown below this message, because it is the user's newest one. A property of its own,
    /// so that a newer message doesn't update the rest of the row.
    ObservedValue<bool> latest;

    /// Binds a property to the message that the row shows.
    template <class T, class Value>
    void derive(ObservedValue<T>& property, Value value);
    ShownMessage shown() const;
    QVariantMap lineElement() const;
    QVariantList elementsOf(const ChatMessage& message) const;
    bool showsAuthor(const ChatMessage& message) const;
};
