#pragma once

#include "Conversation.h"
#include "RowModel.h"
#include "ViewModel.h"

#include <QVariant>

/// A message among those that were forwarded as one.
struct ForwardedMessage {
    int place = 0;
    QString sender;
    /// Empty when it isn't known.
    QString time;
    /// As screen readers say it.
    QString text;
    /// The same for `MessageMarkdown`.
    QVariantList parts;
    /// What it has besides, for `MessageContent`.
    QVariantList elements;

    bool operator==(const ForwardedMessage&) const = default;
};
BOOST_DESCRIBE_STRUCT(ForwardedMessage, (), (place, sender, time, text, parts, elements))

/// Messages that were forwarded as one, opened.
class ForwardedHistoryModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Messages = RowModel<ForwardedMessage, &ForwardedMessage::place>;

    // Both stay as they are.
    /// The chat that they were forwarded to.
    OBSERVED(Conversation*, room)
    /// As an element of a message gives it.
    OBSERVED(QVariant, history)
    DERIVED(QString, title)
    ROWS(Messages, messages)

protected:
    void begin() override;
};
