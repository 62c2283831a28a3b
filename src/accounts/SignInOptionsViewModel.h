#pragma once

#include "AppStateViewModel.h"
#include "Observed.h"

/// The sign-in with a code that is sent by email: the typed texts, and the current one of the two steps.
class SignInOptionsViewModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(AppStateViewModel*, model)
    OBSERVED(QString, email)
    OBSERVED(QString, code)
    /// The email address without the spaces around it, as it is sent to the service.
    DERIVED(QString, address)
    /// A code was requested, so an error belongs to the text field, and not to another way of signing in.
    DERIVED(bool, asked)
    /// A code was sent, so the second step is shown.
    DERIVED(bool, sent)
    /// The text of the current step is complete.
    DERIVED(bool, complete)

public:
    explicit SignInOptionsViewModel(QObject* parent = nullptr);

    Q_INVOKABLE void submit();
    Q_INVOKABLE void send();
    Q_INVOKABLE void changeEmail();
    Q_INVOKABLE void openTerms() const;
    Q_INVOKABLE void openPrivacy() const;

Q_SIGNALS:
    /// Emitted to move the focus to the text field of the current step.
    void fieldWanted();

private:
    void forgetError() const;

    ObservedValue<bool> busy;
    TaskScope scope;
};
