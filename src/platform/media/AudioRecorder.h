#pragma once

#include "Clock.h"
#include "Files.h"
#include "SharedPromise.h"

#include <QObject>

class Pipeline;
struct PipelineEvent;

/// Records the microphone to a file: AAC in MPEG-4, 44.1 kHz, mono, 64 kbit/s. If the program is killed, only
/// the last two seconds are missing in the file.
class AudioRecorder : public QObject {
    Q_OBJECT
public:
    AudioRecorder();
    /// Stops the recording without finishing the file.
    ~AudioRecorder() override;

    /// Returns when the first sound has arrived. Throws `MediaFailure` if there is no microphone or no sound
    /// server, and `FileFailure` if the file can't be written. In both cases, the file is deleted.
    Task<> start(QString path);
    /// Finishes the file and returns its length in seconds, or 0 if it contains nothing playable. Throws
    /// `FileFailure` if that is because nothing could be written to the disk.
    Task<double> stop();
    /// Stops the recording and deletes the file.
    void discard();

    bool isRecording() const { return recording; }
    /// The length of the recording.
    double seconds() const { return length; }

Q_SIGNALS:
    /// Emitted every 80 ms. 0 is the maximum, and silence is far below it.
    void levelMeasured(double decibels);
    /// Emitted when the microphone is unplugged or the disk is full. `stop` still finishes the file.
    void interrupted();

private:
    void receive(const PipelineEvent& event);
    void interrupt();
    FileFailure writingFailure() const;
    /// Interrupts the recording if no sound arrives in this time. An unplugged microphone causes no error:
    /// its sound just stops.
    void expectSoundWithin(Clock::duration time);

    QString path;
    std::unique_ptr<Pipeline> pipeline;
    bool recording = false;
    bool cannotWrite = false;
    double length = 0;
    SharedPromise<std::monostate> begun;
    SharedPromise<std::monostate> ended;
    RunningTask waiting;
    TaskScope scope;
};
