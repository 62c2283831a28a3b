#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>

/// Minutes and seconds, as players show them: "62:05".
QString playingTime(double seconds);
/// With hours from the first one on, as clocks that run show them: "1:02:05".
QString runningTime(double seconds);

/// The same for views.
class PlayingTime : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    Q_INVOKABLE QString text(double seconds) const { return playingTime(seconds); }
};
