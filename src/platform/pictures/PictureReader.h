#pragma once

#include "PictureFormat.h"

#include <QFile>
#include <QImage>
#include <chrono>
#include <memory>

struct PictureReply;
struct PictureRequest;
class SandboxedPicture;

/// Reads a picture from an untrusted source, such as a photo in a chat, a profile picture or a dropped file.
/// A sandboxed program decodes it, with limits for time and memory: see `SandboxedPicture`. Reading is slow,
/// so use `onPictureThread`.
class PictureReader {
public:
    /// Only reads regular files, because others, such as pipes, could block forever.
    explicit PictureReader(const QString& file);
    explicit PictureReader(const QByteArray& content);
    ~PictureReader();

    /// Returns nothing if the file isn't a picture in a supported format.
    std::optional<PictureFormat> format() const { return kind; }
    /// Returns the size of the upright picture, or empty if it can't be read. This is fast for large
    /// pictures, too, and immediate for files that have been read before.
    QSize size() const;
    /// Returns the number of frames in an animation, or of pictures in the file.
    int count() const;
    /// Returns the complete, unchanged file.
    QByteArray content() const;
    /// Whether the file is complete.
    bool isWhole() const;

    /// Returns the first picture upright, in sRGB and without metadata. It is scaled down to fit into `room`,
    /// or to fill it with `KeepAspectRatioByExpanding`, but never enlarged. Without `room`, it keeps its
    /// size. Returns null if the picture can't be read or is incomplete.
    QImage read(const QSize& room = {}, Qt::AspectRatioMode mode = Qt::KeepAspectRatio) const;

    struct Frame {
        QImage picture;
        std::chrono::milliseconds duration{0};
    };
    /// Returns the next frame of an animation, scaled to fill `room`. The first one follows the last one,
    /// unless the file limits the number of rounds. After that, and if the file is damaged, the frame has no
    /// picture.
    Frame next(const QSize& room) const;

private:
    void open(int handle);
    SandboxedPicture& decoder() const;
    QImage read(const PictureRequest& question, PictureReply& answer) const;

    mutable QFile file;
    std::optional<PictureFormat> kind;
    /// Identifies the current version of the file.
    QByteArray state;
    mutable std::unique_ptr<SandboxedPicture> opened;
};
