#pragma once

#include "Observed.h"
#include "SharedPromise.h"
#include "VideoSource.h"

class Pipeline;
class VideoFrames;
struct PipelineEvent;

/// Plays a local sound or video file. Any number of players can play at the same time.
class MediaPlayer : public VideoSource {
    Q_OBJECT
    QML_ELEMENT
    /// The path of the file. It is opened immediately, and paused at its beginning. An empty path closes it.
    OBSERVED(QString, file)
    /// Whether to show the pictures of the file. Set this before `file`, or together with it.
    OBSERVED(bool, video)
    /// Set this to play or pause. Becomes false at the end of the file, and if it can't be played.
    OBSERVED(bool, playing)
    /// The perceived loudness, from 0 to 1.
    OBSERVED(double, volume)
    OBSERVED(bool, muted)
    DERIVED(bool, ready)
    DERIVED(bool, failed)
    /// In seconds.
    DERIVED(double, position)
    DERIVED(double, duration)

public:
    explicit MediaPlayer(QObject* parent = nullptr);
    ~MediaPlayer() override;

    Q_INVOKABLE void seek(double seconds);
    /// Opens the file again, for example after a failure.
    Q_INVOKABLE void reload();
    /// Pauses all players of the program.
    static void pauseAll();

    QImage picture() const override;

Q_SIGNALS:
    void ended();

private:
    void close();
    Task<> open();
    void receive(const PipelineEvent& event);
    void fail();
    void play();
    void setVolume();
    void startSeek();
    void follow();
    Task<> followPosition();

    std::unique_ptr<Pipeline> pipeline;
    std::shared_ptr<VideoFrames> frames;
    /// Whether the pipeline is still seeking.
    bool seeking = false;
    /// The position for the next seek, if any.
    std::optional<double> target;
    bool atEnd = false;

    RunningTask opening;
    RunningTask following;
    TaskScope scope;
};
