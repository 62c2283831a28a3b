#pragma once

#include "Answer.h"
#include "Clock.h"
#include "Files.h"

#include <QObject>

class Pipeline;
struct PipelineNews;

/// Records the person's microphone into a file: AAC in MPEG-4, 44.1 kHz, mono, 64 kbit/s. A program that is
/// killed leaves a file that lacks the last two seconds.
class AudioRecorder : public QObject {
    Q_OBJECT
public:
    AudioRecorder();
    /// Breaks off what is still recorded.
    ~AudioRecorder() override;

    /// Returns when sound arrives. Throws `MediaFailure` without a microphone or a sound server, and
    /// `FileFailure` where nothing can be written; then there is no file.
    Task<> start(QString path);
    /// Returns when the file is whole, with its length in seconds; 0 when there is nothing in it to be
    /// played. Throws `FileFailure` when that is because the disk took nothing.
    Task<double> stop();
    /// Breaks off, and deletes the file.
    void discard();

    bool isRecording() const { return recording; }
    /// How much was recorded.
    double seconds() const { return length; }

Q_SIGNALS:
    /// Comes every 80 milliseconds. 0 is as loud as can be, silence is far below.
    void levelMeasured(double decibels);
    /// The microphone has gone, or the disk is full. What came before is kept: `stop` finishes the file.
    void interrupted();

private:
    void receive(const PipelineNews& news);
    void interrupt();
    FileFailure writingFailure() const;
    /// A microphone that is unplugged says nothing: its sound just stops.
    void expectSoundWithin(Clock::duration time);

    QString path;
    std::unique_ptr<Pipeline> pipeline;
    bool recording = false;
    bool cannotWrite = false;
    double length = 0;
    Answer<std::monostate> begun;
    Answer<std::monostate> ended;
    RunningTask waiting;
    TaskScope scope;
};
