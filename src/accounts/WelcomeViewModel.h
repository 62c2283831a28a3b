#pragma once

#include "AppStateViewModel.h"
#include "Observed.h"

/// Which of the welcome screens is shown.
class WelcomeViewModel : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    enum Panel { Code, Options, Browser, Accounts };
    Q_ENUM(Panel)

    OBSERVED(AppStateViewModel*, model)
    DERIVED(Panel, panel)
    /// The person can go back to the saved accounts, or to the signed-in one.
    DERIVED(bool, cancellable)

    explicit WelcomeViewModel(QObject* parent = nullptr);

    Q_INVOKABLE void addAccount();
    Q_INVOKABLE void showOptions();
    Q_INVOKABLE void showCode();
    Q_INVOKABLE void cancel();

Q_SIGNALS:
    /// Emitted when the person wants to stay with the signed-in account.
    void dismissed();

private:
    /// The person wants to sign in to an account that isn't saved.
    QProperty<bool> adding;
    QProperty<bool> alternatives;
};
