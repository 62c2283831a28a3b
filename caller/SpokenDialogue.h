#pragma once

#include "SpeechDetector.h"
#include "Task.h"
#include "VirtualMicrophone.h"

#include <deque>

/// Talks with the other side of a call: says one line after the other, and stops when it is interrupted.
class SpokenDialogue : public QObject {
    Q_OBJECT

public:
    /// Replaces the microphone and the loudspeakers of `MediaDevices`.
    explicit SpokenDialogue(QString timbre);

    void say(const QString& line);
    /// Milliseconds since this object was created.
    int time() const { return int(clock.elapsed()); }
    double loudness() const { return virtualMicrophone.loudness(); }

Q_SIGNALS:
    // Times are in milliseconds since this object was created.
    /// Emitted when these words are being spoken.
    void saying(const QString& words, int from, int to);
    /// Emitted when the other side has finished speaking.
    void heard(int from, int to);

private:
    void sayNext();
    Task<> talk();

    const QString timbre;
    VirtualMicrophone virtualMicrophone;
    SpeechDetector speechDetector;
    QElapsedTimer clock;
    std::deque<QString> lines;
    /// The rest of the current line, or of the line that was interrupted.
    QString remainingText;
    RunningTask talking;
    TaskScope scope;
};
