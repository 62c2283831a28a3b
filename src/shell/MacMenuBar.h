#pragma once

#include "AppStateViewModel.h"

#include <QtQml/qqmlregistration.h>
#include <memory>

class TrayIcon;

/// The program's icon in the desktop's panel, with a short menu for what needs no window.
class MacMenuBar : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(AppStateViewModel*, model)
    OBSERVED(bool, inserted)

public:
    MacMenuBar();
    ~MacMenuBar() override;

private:
    void update();
    void fillMenu();

    std::unique_ptr<TrayIcon> icon;
    /// Somebody is signed in.
    ObservedValue<bool> hasAccount;
    QPropertyNotifier change, accountChange;
};
