#pragma once

#include "ContactsStore.h"
#include "DeferredObserver.h"
#include "ProfileSubject.h"
#include "RowModel.h"
#include "SharedPromise.h"
#include "ViewModel.h"

#include <QPointer>

/// A row in the list of contacts.
struct DirectoryRow {
    QString id;
    QString name;
    /// The second line of text, and the date of a request at its end.
    QString detail;
    QString date;
    /// The URL of the picture.
    QString picture;
    bool showsVynBadge = false;
    bool starred = false;
    ProfileSubject subject;

    bool operator==(const DirectoryRow&) const = default;
};
BOOST_DESCRIBE_STRUCT(DirectoryRow, (), (id, name, detail, date, picture, showsVynBadge, starred, subject))

/// The state of the contact list in the sidebar. Loads it again for each list and each search text.
class ContactsListViewModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<DirectoryRow, &DirectoryRow::id>;

    /// Set once.
    OBSERVED(ContactsStore*, directory)
    ROWS(Rows, rows)
    /// The index of the selected person, or -1 if they aren't in the list.
    DERIVED(int, selectedRow)
    /// The search text, which is marked in the rows.
    DERIVED(QString, query)
    /// The list shows the user's contacts.
    DERIVED(bool, isPeople)
    /// The entries above the rows: own agents, the number of requests, and the search for new contacts.
    DERIVED(bool, offersVyns)
    DERIVED(int, waitingRequests)
    DERIVED(bool, offersEverybody)
    /// The first rows are still being loaded.
    DERIVED(bool, starting)
    /// Shown if there are no rows.
    DERIVED(QString, emptyTitle)

public:
    Q_INVOKABLE void choose(int row);
    Q_INVOKABLE void step(int offset);
    Q_INVOKABLE void showPeople() { directory->tab = ContactsStore::Directory::people; }
    Q_INVOKABLE void showRequests() { directory->tab = ContactsStore::Directory::received; }
    /// Searches for new contacts with the same text.
    Q_INVOKABLE void searchEverybody() { directory->tab = ContactsStore::Directory::search; }
    Q_INVOKABLE void loadMore() { directory->startLoading({.append = true}); }

Q_SIGNALS:
    /// Emitted when the user selects a row.
    void chosen();
    /// Emitted to move the focus to the search field, after the search for new contacts was opened.
    void searching();

protected:
    void begin() override;

private:
    using Directory = ContactsStore::Directory;

    void bind();
    void tabChanged();
    void load();
    void update();
    DirectoryRow rowOf(const Contact& contact) const;

    DeferredObserver sources{[this] { update(); }};
    QProperty<QStringList> shown;
    ObservedValue<Directory> tab;
    ObservedValue<QString> search;
    Directory lastTab = Directory::people;
    KeyedTask<std::pair<Directory, QString>> loading;
    KeyedTask<Directory> refreshing;
};
