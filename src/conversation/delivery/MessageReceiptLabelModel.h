#pragma once

#include "Conversation.h"
#include "Delivery.h"

/// Whether the user's newest message has arrived and who has read it, in words.
class MessageReceiptLabelModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    OBSERVED(QString, messageId)
    /// "Delivered", "Read" or, in a group, the readers.
    DERIVED(QString, text)
    /// Says the same in fewer words, where there are some.
    DERIVED(QString, shortText)
    /// Comes after the text, less strong.
    DERIVED(QString, time)
    /// The whole date and time.
    DERIVED(QString, details)
    /// The text names people.
    DERIVED(bool, hasReaders)

public:
    MessageReceiptLabelModel();

private:
    std::optional<Delivery> delivery() const;
    std::optional<QDateTime> readTime() const;
    QString words(bool full) const;
};
