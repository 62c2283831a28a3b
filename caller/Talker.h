#pragma once

#include "Ears.h"
#include "Mouth.h"
#include "Task.h"

#include <deque>

/// Talks with the other side of a call: says one line after the other, and stops when it is interrupted.
class Talker : public QObject {
    Q_OBJECT

public:
    /// Takes the place of microphone and loudspeakers.
    explicit Talker(QString timbre);

    void say(const QString& line);
    /// Since the talk began.
    int time() const { return int(clock.elapsed()); }
    double loudness() const { return mouth.loudness(); }

Q_SIGNALS:
    // In milliseconds since the talk began.
    /// These words are being said now.
    void saying(const QString& words, int from, int to);
    /// The other one has spoken.
    void heard(int from, int to);

private:
    void goOn();
    Task<> talk();

    const QString timbre;
    Mouth mouth;
    Ears ears;
    QElapsedTimer clock;
    std::deque<QString> lines;
    /// Of the line that is being said, or was when it was interrupted.
    QString unsaid;
    RunningTask talking;
    TaskScope scope;
};
