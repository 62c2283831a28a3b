#pragma once

#include "DeferredObserver.h"
#include "RowModel.h"
#include "ViewModel.h"
#include "VynContacts.h"
#include "VynRequestList.h"

struct ChatEvent;

/// The lists on the page of an agent's contacts: contacts, requests, accounts to invite, and blocked
/// accounts.
class VynContactsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    /// In the order in which they are shown.
    enum Tab { Contacts, Requests, Add, Blocked };
    Q_ENUM(Tab)

    struct Row {
        QString entry;
        QString name;
        /// The URL of the contact's picture.
        QString picture;
        QString identity;
        /// For a request: whether it was received or sent.
        QString way;
        bool isOpenable;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::entry>;

    // Set only once.
    OBSERVED(VynContacts*, contacts)
    OBSERVED(Tab, tab)
    OBSERVED(QString, query)
    /// The id of the contact or request whose page is open, or empty.
    OBSERVED(QString, selected)
    /// The titles of the tabs.
    DERIVED(QStringList, titles)
    ROWS(Rows, rows)
    /// Whether the tab has any contacts, even if none of them match the query.
    DERIVED(bool, searchable)
    /// The data that the list still has to wait for, or null.
    DERIVED(VynAccess*, loadingAccess)
    /// Whether the contacts are being loaded or changed.
    DERIVED(bool, busy)
    /// Whether an action for a contact or a request is running. Meanwhile, the page is disabled.
    DERIVED(bool, working)
    /// The error message if the last action may have failed, or empty.
    DERIVED(QString, message)

public:
    VynContactsModel();

    Q_INVOKABLE void open(const QString& entry);

    // Used by the page of a contact or request
    using Work = std::function<Task<>()>;
    /// Runs an action, reloads the lists, and closes the page of the contact. Does nothing while something
    /// else is loaded or changed.
    void perform(Work work);
    std::optional<VynRequest> request(const QString& id) const;
    /// Returns the other account of the request, if it is among the loaded contacts.
    std::optional<VynContact> contactOf(const VynRequest& request) const;
    bool isAvailable(const VynRequest& request) const;
    QString nameOf(const VynRequest& request) const;
    QString identityOf(const VynRequest& request) const;

    /// Shared, so that they exist until the page is closed.
    std::shared_ptr<VynContacts> access;
    std::shared_ptr<VynRequestList> requests;

protected:
    void begin() override;

private:
    struct List {
        std::vector<Row> rows;
        bool searchable = false;
    };

    void receive(const ChatEvent& event);
    void update();
    List listRequests() const;
    List listContacts() const;
    bool isListed(const VynContact& contact) const;
    Task<> run(Work work);

    /// The tab and the query for which `rows` were last updated.
    std::pair<Tab, QString> shown;
    DeferredObserver changes{[this] { update(); }};
    TaskScope scope;
};
BOOST_DESCRIBE_STRUCT(VynContactsModel::Row, (), (entry, name, picture, identity, way, isOpenable))
