#pragma once

#include "Contact.h"
#include "ContactPreferences.h"
#include "Observed.h"
#include "Session.h"

#include <QVariant>
#include <QtQml/qqmlregistration.h>

/// The contacts, requests and blocked people of an account, and the search for new contacts. Holds one of
/// these lists at a time, and the person who is selected in it.
class ContactsStore : public QObject, public std::enable_shared_from_this<ContactsStore> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It is made for a session.")
public:
    /// In the order of their menu.
    enum class Directory { people, received, sent, blocked, search };
    Q_ENUM(Directory)
    /// The result of adding the selected person.
    enum class RequestStatus { none, connected, sent };
    Q_ENUM(RequestStatus)

    /// The `title` and `icon` of each list.
    Q_PROPERTY(QVariantList directories READ directories CONSTANT)
    /// The list that is shown. After changing it, call `reset` and then `load`.
    OBSERVED(Directory, tab)
    /// The search text as it was typed. After changing it, call `searchChanged` and then `load`.
    OBSERVED(QString, search)
    DERIVED(bool, loading)
    /// The service has more rows of this list.
    DERIVED(bool, more)
    /// The accessible name of the search field.
    DERIVED(QString, searchTitle)
    /// Why the list couldn't be loaded, or empty.
    DERIVED(QString, error)
    /// Why the last action of the user has failed, or empty.
    OBSERVED(QString, actionError)
    /// An action on a contact is running. Others are ignored until it has ended.
    DERIVED(bool, pending)
    /// The number of received requests.
    DERIVED(int, requestCount)
    OBSERVED(RequestStatus, status)
    /// The id of the selected person, or empty.
    DERIVED(QString, selectedID)
    /// A change of `preferences` is being saved.
    DERIVED(bool, savingPreferences)
    /// `preferences` couldn't be loaded.
    DERIVED(bool, preferenceError)

public:
    /// Use `makeSharedDeletedLater`, because running tasks keep the store alive.
    explicit ContactsStore(Session session);

    const Session session;
    /// The loaded rows of this list, in the service's order.
    ObservedValue<std::vector<Contact>> contacts;
    ObservedValue<std::vector<ContactRequest>> requests;
    /// The person whose page is open.
    ObservedValue<std::optional<Person>> selected;
    /// The permissions for each contact, by the contact's id.
    ObservedValue<std::map<QString, ContactPreferences>> preferences;

    static QVariantList directories();
    static bool isRequests(Directory tab) { return tab == Directory::received || tab == Directory::sent; }

    // Bindings that call these functions update automatically.
    QString query() const;
    /// The search text for the service. Empty for requests, which are filtered locally.
    QString serverQuery() const;
    /// Returns the rows to show: filtered, and with starred contacts first.
    std::vector<Contact> displayed() const;
    /// Returns the request of the selected person, if there is one.
    std::optional<ContactRequest> request() const;

    struct Load {
        /// Load the next page instead of reloading the rows.
        bool append = false;
        /// Reload in the background, so that the list can be used until the response arrives.
        bool quiet = false;
    };
    /// Never fails: see `error`.
    Task<> load(Load what);
    /// Only works for the selected person. Never fails: see `actionError`.
    Task<> perform(ContactAction action, Person person);
    void searchChanged();
    void reset();
    /// Call this after a name has changed, so that the next search doesn't use the old names.
    void invalidateNames() { unfiltered.reset(); }

    Task<> refreshPreferences();
    /// Changes the permissions of the selected contact, and `preferences` after the service has confirmed it.
    Task<> apply(ContactEdit edit, QString id);
    Task<> refreshCount();

    // For views, which don't wait for the result.
    void startLoading(Load what) { scope.start(load(what)); }
    void start(ContactAction action, const Person& person) { scope.start(perform(action, person)); }
    void start(const ContactEdit& edit, const QString& id) { scope.start(apply(edit, id)); }

private:
    struct Found {
        std::vector<Contact> contacts;
        std::vector<ContactRequest> requests;
        bool more = false;
    };

    bool isShown(const QString& id) const;
    Task<> read(Load what, int number);
    Task<> fetch(Load what, int number);
    Task<> fetchPage(Found& found, QString query, qsizetype offset) const;
    void merge(Load what, const QString& query, Found found);
    Task<> add(const Person& person);
    Task<> change(ContactAction action, const Person& person);
    void advanceRequest(const QString& id, qsizetype place);

    /// The number of the newest load. The results of older ones are ignored.
    int current = 0;
    /// Counts the background reloads that were requested, and how many of them the list already includes.
    int requestedReloads = 0;
    int completedReloads = 0;
    int settingsRequest = 0;
    int countRequest = 0;
    /// The whole list, while a search shows a part of it.
    std::optional<std::vector<Contact>> unfiltered;
    /// The list shows local results until the service responds to the search.
    bool previewing = false;
    TaskScope scope;
};
