#pragma once

#include "PictureFormat.h"

#include <QFile>
#include <QImage>
#include <chrono>
#include <memory>

class ConfinedPicture;
struct PictureAnswer;
struct PictureQuestion;

/// Reads a picture that somebody else may have made: a photo of a chat, a face, a dropped file. Nothing
/// guesses what it is, and it gets only so much time and memory: what asks for more is no picture. Another
/// program decodes it: see `ConfinedPicture`.
///
/// Reading takes its time: see `onPictureThread`.
class PictureReader {
public:
    /// Only of an ordinary file: others could keep the reader waiting for ever.
    explicit PictureReader(const QString& file);
    explicit PictureReader(const QByteArray& content);
    ~PictureReader();

    /// None when it isn't a picture that is shown.
    std::optional<PictureFormat> format() const { return kind; }
    /// As it is seen, turned upright. Empty when that can't be read. Takes no longer for a large picture, and
    /// no time at all for a file that was read before.
    QSize size() const;
    /// More than one in a moving picture, and in a file with several.
    int count() const;
    /// The whole file as it is.
    QByteArray content() const;
    /// It has its end. One that was cut off is read, but the rest of it is grey.
    bool isWhole() const;

    /// The first picture, upright, in the colours of the screen and without the notes that came with it. It
    /// fits into the room or, by `KeepAspectRatioByExpanding`, fills it, and is never enlarged. Without a
    /// room it has its own size. Null when it can't be read.
    QImage read(const QSize& room = {}, Qt::AspectRatioMode mode = Qt::KeepAspectRatio) const;

    struct Frame {
        QImage picture;
        std::chrono::milliseconds duration{0};
    };
    /// The next one of a moving picture, as large as it takes to fill the room. After the last comes the
    /// first, unless the picture says that it stops: then, and when it is damaged, there is none any more.
    Frame next(const QSize& room) const;

private:
    void open(int handle);
    ConfinedPicture& decoder() const;
    QImage read(const PictureQuestion& question, PictureAnswer& answer) const;

    mutable QFile file;
    std::optional<PictureFormat> kind;
    /// Names the file as it is now.
    QByteArray state;
    mutable std::unique_ptr<ConfinedPicture> opened;
};
