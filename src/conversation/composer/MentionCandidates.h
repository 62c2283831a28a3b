#pragma once

#include "ChatMentionDraft.h"
#include "Conversation.h"
#include "RowModel.h"
#include "ViewModel.h"

/// The people whom the composer suggests while a mention is being typed in a group.
class MentionCandidates : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString user;
        QString name;
        /// Begins with "@", or is empty.
        QString username;
        bool operator==(const Row&) const = default;
        BOOST_DESCRIBE_CLASS(Row, (), (user, name, username), (), ())
    };
    using Rows = RowModel<Row, &Row::user>;

    /// Set only once.
    OBSERVED(Conversation*, conversation)
    /// The letters at the caret that an input method is still composing, and that aren't part of the text
    /// yet.
    OBSERVED(QString, composed)
    ROWS(Rows, rows)
    /// The row that Return selects.
    DERIVED(int, selected)

    /// Returns true if the list has handled the key.
    bool press(int key);
    Q_INVOKABLE void choose(int row);

protected:
    void begin() override;

private:
    std::vector<ChatMentionCandidate> candidates() const;
    bool moveBy(int rows);

    ObservedValue<std::optional<ChatMentionDraft::Query>> query;
    ObservedValue<std::vector<ChatMentionCandidate>> found;
    /// The user has closed the list for this query.
    QProperty<bool> dismissed;
};
