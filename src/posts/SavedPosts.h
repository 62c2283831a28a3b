#pragma once

#include "ChatStore.h"
#include "NoticePost.h"
#include "RowModel.h"
#include "ViewModel.h"

/// The account's saved posts, as far as they are loaded.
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

    // Set once.
    OBSERVED(ChatStore*, store)
    OBSERVED(QString, query)
    /// The id of the selected post.
    OBSERVED(QString, selected)
    /// The posts that match `query`.
    ROWS(Rows, rows)
    /// The id of the selected post, or empty if it isn't in `rows`.
    DERIVED(QString, shown)
    /// The index of the selected post, or -1.
    DERIVED(int, current)
    DERIVED(bool, loading)
    DERIVED(bool, failed)
    DERIVED(bool, more)
    /// There are no saved posts, even without a query.
    DERIVED(bool, empty)

public:
    /// Loads the next page, or repeats the one that has failed.
    Q_INVOKABLE void load();
    /// Moves the selection by this number of rows.
    Q_INVOKABLE void step(int rows);

protected:
    void begin() override;

private:
    Task<> fetch();
    void forget(const QUuid& post);
    void update();

    std::vector<NoticePost> posts;
    /// The position of the next page; absent after the last one.
    std::optional<QString> cursor;
    RunningTask page;
    TaskScope scope;
};
BOOST_DESCRIBE_STRUCT(SavedPosts::Row, (), (post, author, summary))
