#pragma once

#include "ChatStore.h"
#include "Follower.h"
#include "RowModel.h"

#include <QSet>

class FileLibrary;

/// Files of the account's library to choose from.
class LibraryPickerModel : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QUuid file;
        QString name;
        QString savedBy;
        QString amount;
        bool chosen;
        bool operator==(const Row&) const = default;
        BOOST_DESCRIBE_CLASS(Row, (), (file, name, savedBy, amount, chosen), (), ())
    };
    using Rows = RowModel<Row, &Row::file>;

    // One of the two says whose files these are. Set once.
    /// The chat whose draft gets them.
    OBSERVED(Conversation*, room)
    OBSERVED(ChatStore*, store)
    OBSERVED(QString, query)
    ROWS(Rows, rows)
    DERIVED(bool, loading)
    DERIVED(QString, error)
    DERIVED(bool, hasMore)
    /// All has been read, and nothing of it is shown.
    DERIVED(bool, empty)
    DERIVED(bool, canAttach)

    LibraryPickerModel();
    ~LibraryPickerModel() override;

    Q_INVOKABLE void toggle(const QUuid& file);
    /// Chooses it alone.
    Q_INVOKABLE void choose(const QUuid& file);
    Q_INVOKABLE void loadMore();
    Q_INVOKABLE void retry();
    /// Hands over what is chosen and seen. False where there is nothing, or nobody is signed in any longer.
    Q_INVOKABLE bool attach();

Q_SIGNALS:
    /// Each a `LibraryFile`.
    void attached(const QVariantList& files);

private:
    void begin(const MacSession& session);
    void update();
    void searchOn();

    std::shared_ptr<FileLibrary> library;
    QSet<QUuid> selection;
    Follower changes{[this] { update(); }};
    std::vector<QPropertyNotifier> inputs;
    TaskScope scope;
};
