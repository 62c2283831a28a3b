#pragma once

#include "Observed.h"
#include "Task.h"

#include <QSizeF>
#include <QVariant>
#include <QtQml/qqmlregistration.h>

/// How a video begins that is still to be sent, as it will stand in the chat. Without it the size is empty.
class PendingPoster : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// The path of the video.
    OBSERVED(QString, file)
    /// Of its corners.
    OBSERVED(int, radius)
    DERIVED(QSizeF, size)
    /// A QImage.
    DERIVED(QVariant, picture)

public:
    PendingPoster();

private:
    Task<> read(QString path);

    QPropertyNotifier change;
    RunningTask reading;
    TaskScope scope;
};
