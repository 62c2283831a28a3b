#pragma once

#include "AppStateViewModel.h"
#include "SharePackage.h"
#include "ViewModel.h"

/// The packages that other programs have shared. Once an account is signed in, the user is asked for the chat
/// of each of them, one after the other.
class ChatShares : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set once.
    OBSERVED(AppStateViewModel*, model)
    /// The folder of the package to ask for next, or empty.
    DERIVED(QString, first)
    /// Why a package couldn't be opened, or empty.
    OBSERVED(QString, issue)

public:
    ChatShares();

    /// Adds the package if the address, with which the program was opened, refers to one.
    void receive(const QString& address);
    /// Returns the package in this folder.
    std::optional<SharePackage> find(const QString& folder) const;
    /// Removes a package after the user has added it to a chat or cancelled.
    Q_INVOKABLE void finish(const QString& folder);

protected:
    void begin() override;

private:
    void follow(const QString& account);

    QProperty<std::vector<SharePackage>> queue;
    /// The id of the signed-in account, or empty.
    QString account;
};
