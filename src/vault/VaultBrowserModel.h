#pragma once

#include "RowModel.h"
#include "VaultStore.h"
#include "ViewModel.h"

/// What the open vault shows: its records, narrowed by a category and a search.
class VaultBrowserModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString id;
        QString title;
        QString summary;
        QString iconName;
        /// Stands above the first record of each kind.
        QString heading;
        /// Of its kind.
        bool last = false;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::id>;
    /// A category or a kind, by its place in their order.
    struct Choice {
        int value;
        QString title;
        QString iconName;
        bool operator==(const Choice&) const = default;
    };
    using Choices = RowModel<Choice, &Choice::value>;

    // Unlocked. It stays as it is.
    OBSERVED(VaultStore*, store)
    OBSERVED(QString, search)
    DERIVED(QString, account)
    /// The category that is shown or, while a record is written, its kind.
    DERIVED(QString, title)
    ROWS(Rows, rows)
    /// With the number of their records, whatever is searched for.
    ROWS(Choices, categories)
    ROWS(Choices, kinds)
    /// Stands in the place of records; empty where there are some.
    DERIVED(QString, emptyTitle)

public:
    Q_INVOKABLE void choose(int category);
    /// Begins a record of that kind.
    Q_INVOKABLE void add(int kind);
    Q_INVOKABLE void open(int row);

protected:
    void begin() override;

private:
    std::vector<const VaultItem*> itemsIn(VaultCategory wanted) const;
    void update();
    void edit(VaultDraft draft);

    QProperty<VaultCategory> category{VaultCategory::all};
    std::vector<QPropertyNotifier> changes;
};
BOOST_DESCRIBE_STRUCT(VaultBrowserModel::Row, (), (id, title, summary, iconName, heading, last))
BOOST_DESCRIBE_STRUCT(VaultBrowserModel::Choice, (), (value, title, iconName))
