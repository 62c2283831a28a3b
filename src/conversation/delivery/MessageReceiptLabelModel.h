#pragma once

#include "Conversation.h"
#include "Delivery.h"

/// The text below the user's newest message: whether it has been delivered, and who has read it.
class MessageReceiptLabelModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, conversation)
    OBSERVED(QString, messageId)
    /// "Delivered", "Read" or, in a group, the readers.
    DERIVED(QString, text)
    /// A shorter version of the text, if there is one.
    DERIVED(QString, shortText)
    /// Shown after the text, in a lighter colour.
    DERIVED(QString, time)
    /// The complete date and time.
    DERIVED(QString, details)
    /// The text contains the names of people.
    DERIVED(bool, hasReaders)

public:
    MessageReceiptLabelModel();

private:
    std::optional<Delivery> delivery() const;
    std::optional<QDateTime> readTime() const;
    QString words(bool full) const;
};
