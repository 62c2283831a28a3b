#pragma once

#include "Answer.h"
#include "Observed.h"
#include "VideoSource.h"

class Pipeline;
class VideoFrames;
struct PipelineNews;

/// Plays one file of this computer, sound or video. Any number of them play at the same time.
class MediaPlayer : public VideoSource {
    Q_OBJECT
    QML_ELEMENT
    /// The path of the file. It is opened at once and waits at its beginning; an empty path closes it.
    OBSERVED(QString, file)
    /// Whether there is something to see in it. To be set with the file or before.
    OBSERVED(bool, video)
    /// Ends by itself at the end of the file, and when it can't be played.
    OBSERVED(bool, playing)
    /// From 0 to 1, as the ear judges it.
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
    /// Opens the file anew, after a failure.
    Q_INVOKABLE void reload();

    QImage picture() const override;

Q_SIGNALS:
    void ended();

private:
    void close();
    Task<> open();
    void receive(const PipelineNews& news);
    void fail();
    void play();
    void setVolume();
    void startSeek();
    void follow();
    Task<> followPosition();

    std::unique_ptr<Pipeline> pipeline;
    std::shared_ptr<VideoFrames> frames;
    /// The pipeline is on its way to a new position.
    bool seeking = false;
    /// Where to go after that.
    std::optional<double> target;
    bool atEnd = false;

    std::vector<QPropertyNotifier> changes;
    RunningTask opening;
    RunningTask following;
    TaskScope scope;
};
