#pragma once

#include "AppStateViewModel.h"

/// Signing in with a phone that scans a code from this screen. It goes on for as long as there is a model.
class QRSignInViewModel : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    enum Phase { Loading, Ready, Failed };
    Q_ENUM(Phase)

    OBSERVED(AppStateViewModel*, model)
    DERIVED(Phase, phase)
    /// For the code.
    DERIVED(QString, text)
    /// Why the code can't be used any longer.
    DERIVED(QString, failure)

    explicit QRSignInViewModel(QObject* parent = nullptr);
    Q_INVOKABLE void start();

private:
    Task<> signIn();

    QPropertyNotifier modelChange;
    RunningTask attempt;
    TaskScope scope;
};
