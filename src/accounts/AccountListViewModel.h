#pragma once

#include "AppStateViewModel.h"
#include "RowModel.h"
#include "ViewModel.h"

/// A saved account, as shown in lists.
struct AccountRow {
    QString id;
    QString label;
    /// The username, or the email address unless the label already shows it.
    QString detail;
    QString photo;
    bool active;
    /// The program is switching to this account.
    bool switching;
    bool removable;
    /// The number of unread messages, or 0 for the active account.
    int unread;

    bool operator==(const AccountRow&) const = default;
};
BOOST_DESCRIBE_STRUCT(AccountRow, (), (id, label, detail, photo, active, switching, removable, unread))
using AccountRows = RowModel<AccountRow, &AccountRow::id>;

/// The accounts saved on this computer.
class AccountListViewModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set only once.
    OBSERVED(AppStateViewModel*, model)
    ROWS(AccountRows, accounts)
    /// There are unread messages in an inactive account.
    DERIVED(bool, waiting)
    // Of the signed-in account
    DERIVED(QString, ownLabel)
    DERIVED(QString, ownPhoto)

protected:
    void begin() override;

private:
    std::vector<AccountRow> rows() const;
    Account own() const;

    ObservedValue<std::vector<AccountRow>> shown;
};
