#pragma once

#include "Worker.h"

#include <QDateTime>

/// Starts the program at a given date if it isn't running, through a systemd timer of the user. It works
/// while the person is logged in, and makes up for missed dates at the next login. Without systemd, it has no
/// effect.
class WakeTimer {
public:
    /// The timer's files are written below `configuration`. `launcher` is the program to start.
    WakeTimer(QString configuration, QString launcher);

    /// Replaces the date, or removes the timer if there is none. Returns immediately.
    void set(std::optional<QDateTime> date);
    /// Waits until the last change has been applied.
    void finish() { worker.finish(); }

private:
    QString folder;
    QString launcher;
    Worker worker;
};
