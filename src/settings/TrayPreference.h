#pragma once

#include "Observed.h"

#include <QtQml/qqmlregistration.h>

/// Whether the person wants the program's icon in the desktop's panel. It comes and goes with this.
class TrayPreference : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    OBSERVED(bool, shown)

public:
    TrayPreference();

private:
    QPropertyNotifier change;
};
