#pragma once

#include "RowModel.h"
#include "VaultStore.h"
#include "ViewModel.h"

/// The records in the open vault, filtered by a category and a search.
class VaultBrowserModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString id;
        QString title;
        QString summary;
        QString iconName;
        /// Shown above the first record of each kind; otherwise empty.
        QString heading;
        /// This is the last record of its kind.
        bool last = false;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::id>;
    /// A `VaultCategory` or a `VaultKind`, with its number in `value`.
    struct Choice {
        int value;
        QString title;
        QString iconName;
        bool operator==(const Choice&) const = default;
    };
    using Choices = RowModel<Choice, &Choice::value>;

    // Set once, while the vault is unlocked.
    OBSERVED(VaultStore*, store)
    OBSERVED(QString, search)
    DERIVED(QString, account)
    /// The selected category or, while a record is being edited, its kind.
    DERIVED(QString, title)
    ROWS(Rows, rows)
    /// The titles contain the number of records, without regard to the search.
    ROWS(Choices, categories)
    ROWS(Choices, kinds)
    /// Shown if there are no records; otherwise empty.
    DERIVED(QString, emptyTitle)

public:
    Q_INVOKABLE void choose(int category);
    /// Opens the form for a new record of this kind.
    Q_INVOKABLE void add(int kind);
    Q_INVOKABLE void open(int row);

protected:
    void begin() override;

private:
    std::vector<const VaultItem*> itemsIn(VaultCategory wanted) const;
    void update();
    void edit(VaultDraft draft);

    ObservedValue<VaultCategory> category{VaultCategory::all};
};
BOOST_DESCRIBE_STRUCT(VaultBrowserModel::Row, (), (id, title, summary, iconName, heading, last))
BOOST_DESCRIBE_STRUCT(VaultBrowserModel::Choice, (), (value, title, iconName))
