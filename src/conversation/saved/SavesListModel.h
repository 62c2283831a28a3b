#pragma once

#include "ChatStore.h"
#include "DeferredObserver.h"
#include "RowModel.h"
#include "ViewModel.h"

#include <QSet>
#include <QUuid>

class SavedMessages;
struct SavedMessage;

/// A saved message in the list.
struct SaveRow {
    QUuid save;
    QString sender;
    QString preview;
    QString chat;
    bool chosen = false;
    bool operator==(const SaveRow&) const = default;
};
BOOST_DESCRIBE_STRUCT(SaveRow, (), (save, sender, preview, chat, chosen))

/// A selected message, which is shown in full.
struct ShownSave {
    struct File {
        QString name;
        /// The path of the copy on this computer, or empty if the file is missing.
        QString path;
        /// The missing file can still be downloaded.
        bool fetchable = false;
        bool operator==(const File&) const = default;
    };

    QUuid save;
    QString sender;
    QString chat;
    QString time;
    /// Its text, for `MessageMarkdown`.
    QVariantList words;
    /// Its cards, for `MessageContent`.
    QVariantList elements;
    std::vector<File> files;
    bool operator==(const ShownSave&) const = default;
};
BOOST_DESCRIBE_STRUCT(ShownSave::File, (), (name, path, fetchable))
BOOST_DESCRIBE_STRUCT(ShownSave, (), (save, sender, chat, time, words, elements, files))

/// The saved messages of an account, as a list that can be searched, and those that are selected in it.
class SavesListModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<SaveRow, &SaveRow::save>;
    using Shown = RowModel<ShownSave, &ShownSave::save>;

    /// Set only once.
    OBSERVED(ChatStore*, store)
    OBSERVED(QString, query)

    ROWS(Rows, rows)
    ROWS(Shown, shown)
    /// The row from which the arrow keys continue, or -1.
    DERIVED(int, current)
    /// Nothing has been saved yet.
    DERIVED(bool, empty)
    DERIVED(bool, canForward)
    /// Something is being saved, so nothing else can be downloaded.
    DERIVED(bool, busy)
    /// The error message, or empty.
    DERIVED(QString, error)

public:
    /// Selects only this row.
    Q_INVOKABLE void choose(int row);
    /// Selects this row in addition to the others, or deselects it.
    Q_INVOKABLE void toggle(int row);
    /// Selects all rows from the last selected one to this one.
    Q_INVOKABLE void extend(int row);
    Q_INVOKABLE void chooseAll();

    /// Downloads a missing file again.
    Q_INVOKABLE void retry(const QUuid& save, int file);
    /// Deletes the selected messages.
    Q_INVOKABLE void remove();

    /// The selected messages, in the order of the list.
    std::vector<SavedMessage> selected() const;

protected:
    void begin() override;

private:
    SavedMessages& saves() const;
    std::vector<SavedMessage> filtered() const;
    void update();
    void chooseFirst();
    void set(QSet<QUuid> chosen);

    QSet<QUuid> selection;
    /// The row at which `extend` begins.
    QUuid anchor;
    QUuid first;
    DeferredObserver dates{[this] { update(); }};
};
