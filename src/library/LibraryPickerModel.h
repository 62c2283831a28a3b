#pragma once

#include "ChatStore.h"
#include "LibraryList.h"
#include "RowModel.h"

/// Files of the account's library to choose from.
class LibraryPickerModel : public LibraryList {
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

    // One of the two says whose files these are. They stay as they are.
    /// The chat whose draft gets them.
    OBSERVED(Conversation*, room)
    OBSERVED(ChatStore*, store)
    ROWS(Rows, rows)
    DERIVED(bool, canAttach)

    Q_INVOKABLE void toggle(const QUuid& file);
    /// Chooses it alone.
    Q_INVOKABLE void choose(const QUuid& file);
    /// Chooses all from the one that was picked last to this one.
    Q_INVOKABLE void extend(const QUuid& file);
    /// Hands over what is chosen and seen. False where there is nothing, or nobody is signed in any longer.
    Q_INVOKABLE bool attach();

Q_SIGNALS:
    /// Each a `LibraryFile`.
    void attached(const QVariantList& files);

protected:
    void begin() override;
    void show(const std::vector<LibraryFile>& files) override;

private:
    QSet<QUuid> selection;
    /// Where `extend` begins.
    QUuid anchor;
};
