#pragma once

#include "AppStateViewModel.h"
#include "Observed.h"

/// Signing in with a code sent by e-mail: what has been typed, and which of the two steps is shown.
class SignInOptionsViewModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(AppStateViewModel*, model)
    OBSERVED(QString, email)
    OBSERVED(QString, code)
    /// The address without the spaces around it, as the service gets it.
    DERIVED(QString, address)
    /// A code was asked for: what is wrong is about the field, not about another way to sign in.
    DERIVED(bool, asked)
    /// A code was sent: the second step is shown.
    DERIVED(bool, sent)
    /// The present step has what it needs.
    DERIVED(bool, complete)

public:
    explicit SignInOptionsViewModel(QObject* parent = nullptr);

    Q_INVOKABLE void submit();
    Q_INVOKABLE void send();
    Q_INVOKABLE void changeEmail();
    Q_INVOKABLE void openTerms() const;
    Q_INVOKABLE void openPrivacy() const;

Q_SIGNALS:
    /// The keyboard goes to the field of the present step.
    void fieldWanted();

private:
    void forgetError() const;

    ObservedValue<bool> busy;
    QPropertyNotifier emailChange, codeChange, busyChange;
    TaskScope scope;
};
