#pragma once

#include "AppStateViewModel.h"

/// Signs in with a phone that scans a code on this screen. Runs as long as `model` is set.
class QRSignInViewModel : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    enum Phase { Loading, Ready, Failed };
    Q_ENUM(Phase)

    OBSERVED(AppStateViewModel*, model)
    DERIVED(Phase, phase)
    /// The content of the QR code.
    DERIVED(QString, text)
    DERIVED(QString, failure)

    explicit QRSignInViewModel(QObject* parent = nullptr);
    Q_INVOKABLE void start();

private:
    Task<> signIn();

    RunningTask attempt;
    TaskScope scope;
};
