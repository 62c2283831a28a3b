#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>

/// Returns minutes and seconds, like media players: "62:05".
QString playingTime(double seconds);
/// Returns the time with hours, if there are any: "1:02:05".
QString runningTime(double seconds);

/// Provides `playingTime` to views.
class PlayingTime : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    Q_INVOKABLE QString text(double seconds) const { return playingTime(seconds); }
};
