#pragma once

#include "AppStateViewModel.h"
#include "ViewModel.h"

#include <QQmlEngine>

/// Shows the call of whoever is signed in. Its window is dark whatever the others are: so it has an engine of
/// its own, and with that a theme. Neither is there while nobody calls.
class CallWindows : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set once.
    OBSERVED(AppStateViewModel*, model)

public:
    CallWindows();
    ~CallWindows() override;

protected:
    void begin() override;

private:
    struct Stage;

    void follow(const Session& session);
    void show(const Session& session);
    void close();

    std::unique_ptr<Stage> stage;
    QPropertyNotifier callChange;
    QMetaObject::Connection calls;
};
