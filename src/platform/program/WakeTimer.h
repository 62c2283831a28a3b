#pragma once

#include "Worker.h"

#include <QDateTime>

/// Starts the program at a date when it doesn't run, through a timer of the person's own systemd. That one
/// rings while the person is logged in, and later for what it has missed. Desktops without systemd have
/// nothing alike.
class WakeTimer {
public:
    /// Keeps the timer's files there; `launcher` is what starts the program.
    WakeTimer(QString configuration, QString launcher);

    /// Takes the place of the date before; none takes the timer away. Nothing waits for it.
    void set(std::optional<QDateTime> date);
    /// Waits until the system knows of the last date.
    void finish() { worker.finish(); }

private:
    QString folder;
    QString launcher;
    Worker worker;
};
