#include "AccountListViewModel.h"

#include <algorithm>

namespace {

QString detailOf(const Account& account) {
    if (const auto name = account.username.value_or(QString()); !name.isEmpty())
        return '@' + name;
    const auto email = account.email.value_or(QString());
    return email == account.label() ? QString() : email;
}

} // namespace

void AccountListViewModel::begin() {
    shown.setBinding([this] { return rows(); });
    waiting.setBinding([this] {
        return std::ranges::any_of(shown.value(), [](const auto& row) { return row.unread > 0; });
    });
    shown.onChange(this, [this] { accounts.set(shown); });
    accounts.set(shown);
    ownLabel.setBinding([this] { return own().label(); });
    ownPhoto.setBinding([this] { return own().avatarUrl.value_or(QString()); });
}

Account AccountListViewModel::own() const {
    return model->account().value_or(Account());
}

std::vector<AccountRow> AccountListViewModel::rows() const {
    const auto& app = *model.value();
    const auto active = app.account();
    const auto switchingID = app.switchingID.value();
    std::vector<AccountRow> rows;
    for (const auto& account : app.accounts()) {
        const bool isActive = active && active->id == account.id;
        rows.push_back({.id = account.id,
                        .label = account.label(),
                        .detail = detailOf(account),
                        .photo = account.avatarUrl.value_or(QString()),
                        .active = isActive,
                        .switching = account.id == switchingID,
                        .removable = !isActive && switchingID.isEmpty(),
                        .unread = isActive ? 0 : app.unreadElsewhere.value().value(account.id)});
    }
    return rows;
}

#include "moc_AccountListViewModel.cpp"
