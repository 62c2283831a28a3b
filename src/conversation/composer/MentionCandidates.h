#pragma once

#include "ChatMentionDraft.h"
#include "Conversation.h"
#include "RowModel.h"
#include "ViewModel.h"

/// Whom the composer offers while a mention is being typed in a group.
class MentionCandidates : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString user;
        QString name;
        /// With its "@"; empty for none.
        QString username;
        bool operator==(const Row&) const = default;
        BOOST_DESCRIBE_CLASS(Row, (), (user, name, username), (), ())
    };
    using Rows = RowModel<Row, &Row::user>;

    /// Stays as it is.
    OBSERVED(Conversation*, room)
    /// Stands at the caret, but isn't part of the text yet.
    OBSERVED(QString, composed)
    ROWS(Rows, rows)
    /// The row that Return takes.
    DERIVED(int, selected)

    /// True when the key was meant for the list.
    bool press(int key);
    Q_INVOKABLE void choose(int row);

protected:
    void begin() override;

private:
    std::vector<ChatMentionCandidate> candidates() const;
    bool moveBy(int rows);

    ObservedValue<std::optional<ChatMentionDraft::Query>> query;
    ObservedValue<std::vector<ChatMentionCandidate>> found;
    /// The user doesn't want the list for this query.
    QProperty<bool> dismissed;
    std::vector<QPropertyNotifier> changes;
};
