#pragma once

#include "AppStateViewModel.h"
#include "RowModel.h"
#include "ViewModel.h"

/// One saved account as a list shows it.
struct AccountRow {
    QString id;
    QString label;
    /// The user name or the e-mail address, whichever tells more than the label.
    QString detail;
    QString photo;
    bool active;
    /// It is being made the active one.
    bool switching;
    bool removable;
    /// Messages that wait there while another account is active.
    int unread;

    bool operator==(const AccountRow&) const = default;
};
BOOST_DESCRIBE_STRUCT(AccountRow, (), (id, label, detail, photo, active, switching, removable, unread))
using AccountRows = RowModel<AccountRow, &AccountRow::id>;

/// The accounts saved on this computer.
class AccountListViewModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Stays as it is.
    OBSERVED(AppStateViewModel*, model)
    ROWS(AccountRows, accounts)
    /// Messages wait in an account that isn't the active one.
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
    QPropertyNotifier change;
};
