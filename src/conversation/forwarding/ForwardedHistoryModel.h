#pragma once

#include "Conversation.h"
#include "RowModel.h"
#include "ViewModel.h"

#include <QVariant>

/// A message among those that were forwarded as one.
struct ForwardedMessage {
    int place = 0;
    QString sender;
    /// Empty if unknown.
    QString time;
    /// The text for screen readers.
    QString text;
    /// The text for `MessageMarkdown`.
    QVariantList parts;
    /// Attachments and cards, for `MessageContent`.
    QVariantList elements;

    bool operator==(const ForwardedMessage&) const = default;
};
BOOST_DESCRIBE_STRUCT(ForwardedMessage, (), (place, sender, time, text, parts, elements))

/// The content of messages that were forwarded as one.
class ForwardedHistoryModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Messages = RowModel<ForwardedMessage, &ForwardedMessage::place>;

    // Both are set only once.
    /// The chat that they were forwarded to.
    OBSERVED(Conversation*, conversation)
    /// A `ForwardedHistory`.
    OBSERVED(QVariant, history)
    DERIVED(QString, title)
    ROWS(Messages, messages)

protected:
    void begin() override;
};
