#pragma once

#include "MediaFiles.h"
#include "MediaPlayer.h"

/// Plays a recording in a chat or in a draft.
class VoicePlayerModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// The path of the recording. Empty while it is being downloaded, and while the row is out of sight,
    /// which stops the playback.
    OBSERVED(QString, file)
    /// Its waveform and length are known.
    DERIVED(bool, ready)
    DERIVED(bool, failed)
    DERIVED(bool, playing)
    DERIVED(QList<double>, levels)
    DERIVED(double, duration)
    DERIVED(double, elapsed)

public:
    explicit VoicePlayerModel(QObject* parent = nullptr);

    Q_INVOKABLE void toggle();
    Q_INVOKABLE void seek(double seconds);
    /// Stops the playback, and returns to the beginning.
    Q_INVOKABLE void stop();
    /// Tries again after a failure.
    Q_INVOKABLE void reload();

private:
    Task<> load();

    MediaPlayer player;
    RunningTask loading;
    TaskScope scope;
};
