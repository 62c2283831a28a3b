#pragma once

#include "ChatStore.h"
#include "NoticePost.h"
#include "RowModel.h"
#include "ViewModel.h"

/// The posts that the account has saved at the service, as far as they are loaded.
class SavedPosts : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString post;
        QString author;
        QString summary;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::post>;

    // It stays as it is.
    OBSERVED(ChatStore*, store)
    OBSERVED(QString, query)
    /// The id of the one that the person has chosen.
    OBSERVED(QString, selected)
    /// Those that fit the query.
    ROWS(Rows, rows)
    /// The chosen one, as long as it is among them; empty for none.
    DERIVED(QString, shown)
    /// Its row; -1 for none.
    DERIVED(int, current)
    DERIVED(bool, loading)
    DERIVED(bool, failed)
    DERIVED(bool, more)
    /// Nothing is saved.
    DERIVED(bool, empty)

public:
    /// The next page, or again the one that has failed.
    Q_INVOKABLE void load();
    /// Moves the choice by that many rows.
    Q_INVOKABLE void step(int rows);

protected:
    void begin() override;

private:
    Task<> fetch();
    void forget(const QUuid& post);
    void update();

    std::vector<NoticePost> posts;
    /// Where the next page begins, when there is one.
    std::optional<QString> cursor;
    std::vector<QPropertyNotifier> changes;
    RunningTask page;
    TaskScope scope;
};
BOOST_DESCRIBE_STRUCT(SavedPosts::Row, (), (post, author, summary))
