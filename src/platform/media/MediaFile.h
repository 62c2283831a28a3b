#pragma once

#include "GStreamer.h"

#include <atomic>

/// Decodes a file on a worker thread. All functions throw `MediaFailure` if that takes too long.
class MediaFile {
public:
    /// `description` is a pipeline that begins with the file, and ends in an appsink with the name "end".
    MediaFile(const QByteArray& description, const std::atomic_bool& isCancelled);
    ~MediaFile();
    MediaFile(const MediaFile&) = delete;

    /// Throws `MediaFailure` if there is no sample.
    SamplePointer first();
    /// Returns null at the end, and if the file is damaged.
    SamplePointer next();
    /// In seconds, or 0 if the file doesn't contain its duration.
    double duration() const;

    const ElementPointer pipeline;

private:
    SamplePointer pull(const char* signal) const;
    bool hasFailed() const;

    const ElementPointer end;
    const std::atomic_bool& isCancelled;
};
