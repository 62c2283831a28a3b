#pragma once

#include "Observed.h"
#include "Task.h"

#include <QDateTime>
#include <QtQml/qqmlregistration.h>

/// The words for a message's time, right for as long as they are shown.
class TimeLabelModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QDateTime, date)
    DERIVED(QString, text)
    /// The whole date and time.
    DERIVED(QString, details)

public:
    TimeLabelModel();

private:
    Task<> keepUp(QDateTime date);

    QPropertyNotifier change;
    RunningTask running;
    TaskScope scope;
};
