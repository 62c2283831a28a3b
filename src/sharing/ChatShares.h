#pragma once

#include "AppStateViewModel.h"
#include "SharePackage.h"
#include "ViewModel.h"

/// What other programs have shared, waiting for the person to choose a chat for it. They are asked for one
/// after the other, once somebody is signed in.
class ChatShares : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set once.
    OBSERVED(AppStateViewModel*, model)
    /// The folder of the one to ask for; empty for none.
    DERIVED(QString, first)
    /// What could not be opened; empty for nothing.
    OBSERVED(QString, issue)

public:
    ChatShares();

    /// For an address that the program is opened with.
    void receive(const QString& address);
    /// By its folder.
    std::optional<SharePackage> find(const QString& folder) const;
    /// The person has dealt with it.
    Q_INVOKABLE void finish(const QString& folder);

protected:
    void begin() override;

private:
    void follow(const QString& account);

    QProperty<std::vector<SharePackage>> queue;
    /// Who is signed in; empty for nobody.
    QString account;
};
