#pragma once

#include "AppStateViewModel.h"
#include "Task.h"

#include <QtQml/qqmlregistration.h>
#include <memory>

class TrayIcon;

/// The program's icon in the desktop's panel, with a short menu for what needs no window.
class TrayMenu : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(AppStateViewModel*, model)
    OBSERVED(bool, inserted)

public:
    TrayMenu();
    ~TrayMenu() override;

    /// The main window was closed. Without the icon nothing shows that the program runs on: the person is
    /// told, once.
    Q_INVOKABLE void stayBehind();

private:
    void update();
    void fillMenu();
    Task<> tellOnce();

    std::unique_ptr<TrayIcon> icon;
    /// Somebody is signed in.
    ObservedValue<bool> hasAccount;
    QPropertyNotifier change, accountChange;
    TaskScope scope;
};
