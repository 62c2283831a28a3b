#pragma once

#include "Observed.h"

#include <QtQml/qqmlregistration.h>
#include <memory>

class TrayIcon;

/// The program's icon in the desktop's panel, with a short menu for what needs no window.
class MacMenuBar : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(bool, inserted)

public:
    MacMenuBar();
    ~MacMenuBar() override;

private:
    void update();

    std::unique_ptr<TrayIcon> icon;
    QPropertyNotifier change;
};
