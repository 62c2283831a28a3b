#pragma once

#include "Contact.h"
#include "ContactPreferences.h"
#include "Observed.h"
#include "Session.h"

#include <QVariant>
#include <QtQml/qqmlregistration.h>

/// The directory of an account: its contacts, requests and blocked people, and the search for new ones. It
/// holds one of these lists at a time, and who is chosen in it.
class ContactsStore : public QObject, public std::enable_shared_from_this<ContactsStore> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It is made for a session.")
public:
    /// In the order of their menu.
    enum class Directory { people, received, sent, blocked, search };
    Q_ENUM(Directory)
    /// What came of adding the chosen person.
    enum class RequestStatus { none, connected, sent };
    Q_ENUM(RequestStatus)

    /// How the lists are called, each with `title` and `icon`.
    Q_PROPERTY(QVariantList directories READ directories CONSTANT)
    /// Which list is shown. Whoever changes it calls `reset` and then `load`.
    OBSERVED(Directory, tab)
    /// As it was typed. Whoever changes it calls `searchChanged` and then `load`.
    OBSERVED(QString, search)
    DERIVED(bool, loading)
    /// The service has more of this list.
    DERIVED(bool, more)
    /// What a search in this list is called.
    DERIVED(QString, searchTitle)
    /// Why the list could not be loaded; empty for no reason.
    DERIVED(QString, error)
    /// Why something that the person did has not worked; empty for no reason.
    OBSERVED(QString, actionError)
    /// A contact action is on its way. Others are ignored until it has ended.
    DERIVED(bool, pending)
    /// How many wait for an answer.
    DERIVED(int, requestCount)
    OBSERVED(RequestStatus, status)
    /// Whose page is open; empty for nobody.
    DERIVED(QString, selectedID)
    /// A change of preferences is on its way.
    DERIVED(bool, savingPreferences)
    /// The preferences could not be loaded.
    DERIVED(bool, preferenceError)

public:
    /// Use `makeForViews`: its tasks hold it.
    explicit ContactsStore(Session session);

    const Session session;
    /// The loaded ones of this list, in the service's order.
    ObservedValue<std::vector<Contact>> contacts;
    ObservedValue<std::vector<ContactRequest>> requests;
    /// Whose page is open.
    ObservedValue<std::optional<Person>> selected;
    /// What the account keeps for each of its contacts, by their ids.
    ObservedValue<std::map<QString, ContactPreferences>> preferences;

    static QVariantList directories();
    static bool isRequests(Directory tab) { return tab == Directory::received || tab == Directory::sent; }

    // In a binding these follow what they are made of.
    QString query() const;
    /// What the service is searched for.
    QString serverQuery() const;
    /// What the list shows.
    std::vector<Contact> displayed() const;
    /// Of the chosen person.
    std::optional<ContactRequest> request() const;

    struct Load {
        /// The next page, in place of all that is shown.
        bool append = false;
        /// Nobody has asked for it: what the person sees can be used until the answer is there.
        bool quiet = false;
    };
    /// Never fails: see `error`.
    Task<> load(Load what);
    /// Only for the chosen person. Never fails: see `actionError`.
    Task<> perform(ContactAction action, Person person);
    void searchChanged();
    void reset();
    /// Somebody has another name: the next search begins with the list as it is loaded then.
    void invalidateNames() { unfiltered.reset(); }

    Task<> refreshPreferences();
    /// For the chosen contact. What is shown changes once the service has confirmed it.
    Task<> apply(ContactEdit edit, QString id);
    Task<> refreshCount();

    // The same from views, where nobody waits for the end.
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

    /// Counts the loads: an older one has nothing to say any longer.
    int current = 0;
    /// Counts what the list was to be read anew for, and how much of that it was read for.
    int news = 0;
    int readNews = 0;
    int settingsRequest = 0;
    int countRequest = 0;
    /// The whole list, while a part of it is shown.
    std::optional<std::vector<Contact>> unfiltered;
    /// The service has not answered the present search yet.
    bool previewing = false;
    TaskScope scope;
};
