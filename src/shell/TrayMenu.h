#pragma once

#include "AppStateViewModel.h"
#include "Task.h"

#include <QtQml/qqmlregistration.h>
#include <memory>

class TrayIcon;

/// The program's icon in the desktop's panel, with a short menu.
class TrayMenu : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(AppStateViewModel*, model)
    OBSERVED(bool, inserted)

public:
    TrayMenu();
    ~TrayMenu() override;

    /// Called when the main window was closed. If there is no icon, shows a notification once that the
    /// program is still running.
    Q_INVOKABLE void announceBackgroundRun();

private:
    void update();
    void fillMenu();
    Task<> announceOnce();

    std::unique_ptr<TrayIcon> icon;
    ObservedValue<bool> hasAccount;
    TaskScope scope;
};
