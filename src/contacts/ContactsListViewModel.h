#pragma once

#include "Answer.h"
#include "ContactsStore.h"
#include "Follower.h"
#include "ProfileSubject.h"
#include "RowModel.h"
#include "ViewModel.h"

#include <QPointer>

/// One row of the directory.
struct DirectoryRow {
    QString id;
    QString name;
    /// The second line, and the date of a request at its end.
    QString detail;
    QString date;
    /// The address of the picture.
    QString picture;
    bool showsVynBadge = false;
    bool starred = false;
    ProfileSubject subject;

    bool operator==(const DirectoryRow&) const = default;
};
BOOST_DESCRIBE_STRUCT(DirectoryRow, (), (id, name, detail, date, picture, showsVynBadge, starred, subject))

/// The directory while the sidebar shows it: it is loaded for each list and each search text.
class ContactsListViewModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<DirectoryRow, &DirectoryRow::id>;

    /// Set once.
    OBSERVED(ContactsStore*, directory)
    ROWS(Rows, rows)
    /// The place of the chosen one; -1 when it is not among the rows.
    DERIVED(int, selectedRow)
    /// What is marked in the rows.
    DERIVED(QString, query)
    /// These are the user's contacts.
    DERIVED(bool, isPeople)
    /// What stands above the rows: the way to the user's own agents, to the requests and to everybody.
    DERIVED(bool, offersVyns)
    DERIVED(int, waitingRequests)
    DERIVED(bool, offersEverybody)
    /// There is nothing to show yet.
    DERIVED(bool, starting)
    /// Stands in the place of rows when there are none.
    DERIVED(QString, emptyTitle)

public:
    Q_INVOKABLE void choose(int row);
    Q_INVOKABLE void step(int offset);
    Q_INVOKABLE void showPeople() { directory->tab = ContactsStore::Directory::people; }
    Q_INVOKABLE void showRequests() { directory->tab = ContactsStore::Directory::received; }
    /// The text of the search goes along.
    Q_INVOKABLE void searchEverybody() { directory->tab = ContactsStore::Directory::search; }
    Q_INVOKABLE void loadMore() { directory->startLoading({.append = true}); }

Q_SIGNALS:
    /// The person looks at somebody else.
    void chosen();
    /// Somebody new is searched for: the search field wants the keyboard.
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

    Follower sources{[this] { update(); }};
    QProperty<QStringList> shown;
    ObservedValue<Directory> tab;
    ObservedValue<QString> search;
    Directory lastTab = Directory::people;
    std::vector<QPropertyNotifier> changes;
    KeyedTask<std::pair<Directory, QString>> loading;
    KeyedTask<Directory> refreshing;
};
