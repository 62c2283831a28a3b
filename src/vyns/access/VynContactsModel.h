#pragma once

#include "Follower.h"
#include "RowModel.h"
#include "ViewModel.h"
#include "VynContacts.h"
#include "VynRequestList.h"

/// The page of an agent's contacts: whom it knows, who has asked or was asked, whom it could ask, and whom it
/// has blocked.
class VynContactsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    /// In the order in which they stand.
    enum Tab { Contacts, Requests, Add, Blocked };
    Q_ENUM(Tab)

    struct Row {
        QString entry;
        QString name;
        /// The address of their picture.
        QString picture;
        QString identity;
        /// For a request, which way it goes.
        QString way;
        bool isOpenable;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::entry>;

    // Whose they are now stays as it is.
    OBSERVED(VynContacts*, contacts)
    OBSERVED(Tab, tab)
    OBSERVED(QString, query)
    /// Whose page is open, or that of which request; empty for none.
    OBSERVED(QString, selected)
    /// What the tabs are called.
    DERIVED(QStringList, titles)
    ROWS(Rows, rows)
    /// There are contacts in this list, though maybe none that fit the query.
    DERIVED(bool, searchable)
    /// What the list is made of and isn't there; null for nothing.
    DERIVED(VynAccess*, awaited)
    /// The contacts are read again, or changed.
    DERIVED(bool, busy)
    /// What the user does to somebody is on its way. The page waits for it.
    DERIVED(bool, working)
    /// What has come of it, where that isn't sure; empty for nothing.
    DERIVED(QString, message)

public:
    VynContactsModel();

    Q_INVOKABLE void open(const QString& entry);

    // The rest is for the page of one of them.
    using Work = std::function<Task<>()>;
    /// Nothing happens while something else is done or loaded. The page of the contact closes when it has
    /// ended.
    void perform(Work work);
    std::optional<VynRequest> request(const QString& id) const;
    /// As the agent has it among its contacts.
    std::optional<VynContact> contactOf(const VynRequest& request) const;
    bool isAvailable(const VynRequest& request) const;
    QString nameOf(const VynRequest& request) const;
    QString identityOf(const VynRequest& request) const;

    /// Both stay until the page has gone.
    std::shared_ptr<VynContacts> access;
    std::shared_ptr<VynRequestList> requests;

protected:
    void begin() override;

private:
    struct List {
        std::vector<Row> rows;
        bool searchable = false;
    };

    void update();
    List listRequests() const;
    List listContacts() const;
    bool isListed(const VynContact& contact) const;
    Task<> run(Work work);

    /// Of which tab the rows are, and for which query.
    std::pair<Tab, QString> shown;
    Follower changes{[this] { update(); }};
    QPropertyNotifier tabChange;
    TaskScope scope;
};
BOOST_DESCRIBE_STRUCT(VynContactsModel::Row, (), (entry, name, picture, identity, way, isOpenable))
