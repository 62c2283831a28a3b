#pragma once

#include "Observed.h"
#include "Task.h"

#include <QSizeF>
#include <QVariant>
#include <QtQml/qqmlregistration.h>

/// The first picture of a video that is being sent, in the size that the sent one will have. If there is
/// none, the size is empty.
class PendingPoster : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// The path of the video.
    OBSERVED(QString, file)
    /// The radius of the corners.
    OBSERVED(int, radius)
    DERIVED(QSizeF, size)
    /// A QImage.
    DERIVED(QVariant, picture)

public:
    PendingPoster();

private:
    Task<> read(QString path);

    RunningTask reading;
    TaskScope scope;
};
