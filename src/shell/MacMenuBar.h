#pragma once

#include "AppStateViewModel.h"

class TrayIcon;

/// The program's icon in the desktop's panel, with a short menu for what needs no window.
class MacMenuBar : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// Set once.
    OBSERVED(AppStateViewModel*, model)
    OBSERVED(bool, inserted)

public:
    MacMenuBar();
    ~MacMenuBar() override;

private:
    void update();

    std::unique_ptr<TrayIcon> icon;
    std::vector<QPropertyNotifier> changes;
};
