#pragma once

#include "Conversation.h"
#include "RowModel.h"

/// The reactions to a message of the chat, with the names of those who reacted.
class MessageReactions : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString emoji;
        QString names;
        /// The user is one of them.
        bool own;
        bool operator==(const Row&) const = default;
        BOOST_DESCRIBE_CLASS(Row, (), (emoji, names, own), (), ())
    };
    using Rows = RowModel<Row, &Row::emoji>;

    OBSERVED(Conversation*, conversation)
    OBSERVED(QString, messageId)
    ROWS(Rows, rows)

public:
    MessageReactions();

private:
    std::vector<Row> read() const;

    ObservedValue<std::vector<Row>> present;
};
