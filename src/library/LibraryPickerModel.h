#pragma once

#include "ChatStore.h"
#include "LibraryList.h"
#include "RowModel.h"

/// The account's files, of which the user can select some.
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

    // Only one of these is set, and never changes.
    /// The chat whose draft gets the files.
    OBSERVED(Conversation*, conversation)
    OBSERVED(ChatStore*, store)
    ROWS(Rows, rows)
    DERIVED(bool, canAttach)

    Q_INVOKABLE void toggle(const QUuid& file);
    /// Selects only this file.
    Q_INVOKABLE void choose(const QUuid& file);
    /// Selects all files from the last one that was clicked to this one.
    Q_INVOKABLE void extend(const QUuid& file);
    /// Attaches the visible selected files. Returns false if there are none or the account has signed out.
    Q_INVOKABLE bool attach();

Q_SIGNALS:
    /// Emitted with a list of `LibraryFile`.
    void attached(const QVariantList& files);

protected:
    void begin() override;
    void show(const std::vector<LibraryFile>& files) override;

private:
    QSet<QUuid> selection;
    /// The first file of the range for `extend`.
    QUuid anchor;
};
