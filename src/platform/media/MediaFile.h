#pragma once

#include "GStreamer.h"

#include <atomic>

/// Decodes one file, away from the main thread. Everything throws `MediaFailure` when that takes too long.
class MediaFile {
public:
    /// The description of a pipeline that begins with the file and ends in an appsink called "end".
    MediaFile(const QByteArray& description, const std::atomic_bool& isCancelled);
    ~MediaFile();
    MediaFile(const MediaFile&) = delete;

    /// Throws `MediaFailure` when there is none.
    SamplePointer first();
    /// None at the end, and where the file is damaged.
    SamplePointer next();
    /// In seconds, 0 when the file doesn't say.
    double duration() const;

    const ElementPointer pipeline;

private:
    SamplePointer pull(const char* signal) const;
    bool hasFailed() const;

    const ElementPointer end;
    const std::atomic_bool& isCancelled;
};
