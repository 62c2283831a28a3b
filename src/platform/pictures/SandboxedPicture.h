#pragma once

#include "PictureMessages.h"

#include <QImage>

/// Decodes a picture or video in a sandboxed program, which can't access the person's files and has limits
/// for time and memory. If a file exceeds the limits, there is no answer. The program starts with the first
/// file. An object must only be used by one thread at a time.
class SandboxedPicture {
public:
    /// `video` also reads recordings.
    enum class Kind { picture, video };
    /// `file` is a file descriptor, which must stay open.
    explicit SandboxedPicture(int file, Kind kind = Kind::picture);
    ~SandboxedPicture();
    SandboxedPicture(const SandboxedPicture&) = delete;

    /// Starts the program for pictures in advance, so that the first ones don't have to wait for it.
    static void prepare();

    /// Returns an empty answer if the file can't be decoded.
    PictureReply request(const PictureRequest& question);
    /// Returns null if the picture can't be decoded.
    QImage read(const PictureRequest& question, PictureReply& answer);
    /// Whether the program has ended without an answer.
    bool hasEnded() const { return hasFailed; }

    /// A process that reads one picture at a time.
    struct Reader {
        int connection = -1;
        /// The shared memory for the pixels.
        int pixels = -1;
    };

private:
    int file;
    const Kind kind;
    const Reader reader;
    bool hasFailed = false;
};
