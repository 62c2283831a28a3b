#pragma once

#include "AppStateViewModel.h"
#include "ViewModel.h"

#include <QQmlEngine>

/// Shows the call of the signed-in account. Its window is always dark, so it needs its own theme, and
/// therefore its own QML engine. Both only exist while there is a call.
class CallWindows : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set only once.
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
