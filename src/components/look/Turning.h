#pragma once

#include "Observed.h"

#include <QtQml/qqmlregistration.h>

/// How far spinners have turned. They turn in steps, and all at once: where no graphics card draws, each
/// frame is work for every core.
class Turning : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(bool, running)
    /// In degrees, for two rounds.
    DERIVED(int, angle)

public:
    Turning();
    ~Turning() override;

private:
    class Steps;

    QPropertyNotifier change;
};
