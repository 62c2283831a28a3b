#pragma once

#include "Observed.h"

#include <QtQml/qqmlregistration.h>

/// How large messages are written on this computer, in pixels. All views follow it.
class MessageTextSize : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    OBSERVED(int, pixels)

public:
    MessageTextSize();

private:
    QPropertyNotifier change;
};
