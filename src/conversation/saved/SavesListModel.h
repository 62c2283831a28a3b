#pragma once

#include "ChatStore.h"
#include "Follower.h"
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

/// One that is shown whole.
struct ShownSave {
    struct File {
        QString name;
        /// Its copy on this computer; empty for a missing one.
        QString path;
        /// It may still be had.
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

/// The saved messages of an account: a list that can be searched, and those that are chosen in it.
class SavesListModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<SaveRow, &SaveRow::save>;
    using Shown = RowModel<ShownSave, &ShownSave::save>;

    /// Set once.
    OBSERVED(ChatStore*, store)
    OBSERVED(QString, query)

    ROWS(Rows, rows)
    ROWS(Shown, shown)
    /// The row that the keys go on from; -1 for none.
    DERIVED(int, current)
    /// Nothing has been saved yet.
    DERIVED(bool, empty)
    DERIVED(bool, canForward)
    /// Something is being saved: nothing else can be fetched.
    DERIVED(bool, busy)
    /// Why something has not worked; empty for no reason.
    DERIVED(QString, error)

public:
    /// Chooses this row alone.
    Q_INVOKABLE void choose(int row);
    /// Chooses it beside the others, or no longer.
    Q_INVOKABLE void toggle(int row);
    /// Chooses all rows from the last chosen one to this.
    Q_INVOKABLE void extend(int row);
    Q_INVOKABLE void chooseAll();

    /// Fetches a missing file again.
    Q_INVOKABLE void retry(const QUuid& save, int file);
    /// Deletes those that are chosen.
    Q_INVOKABLE void remove();

    /// In the order of the list.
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
    /// Where `extend` begins.
    QUuid anchor;
    QUuid first;
    std::vector<QPropertyNotifier> changes;
    Follower dates{[this] { update(); }};
};
