#pragma once

#include <QByteArray>
#include <QRect>
#include <chrono>
#include <vector>

/// A PNG file taken apart: the still picture without the texts that came with it, which can unfold to
/// gigabytes, and the frames of a moving one.
class PngFile {
public:
    /// The size stands in this many first bytes.
    static constexpr qint64 head = 33;

    explicit PngFile(const QByteArray& content);

    /// As a PNG file of its own.
    QByteArray still() const;

    struct Frame {
        QRect place;
        std::chrono::milliseconds duration;
        /// Laid over what stands there; else it takes its place.
        bool isBlended;
        enum class End { stays, isCleared, isTakenBack } end;
        std::vector<QByteArrayView> data;
    };
    /// Empty in a still picture.
    std::vector<Frame> frames;
    QSize size;
    /// How often all frames are shown; 0 stands for ever.
    quint32 rounds = 0;

    /// As a PNG file of its own, with the size of its place.
    QByteArray picture(const Frame& frame) const;

private:
    QByteArray assemble(const QSize& size, const std::vector<QByteArrayView>& data) const;

    QByteArray content;
    /// What follows the size: depth, kind of colours and so on.
    QByteArrayView kind;
    /// Colours and transparency, whole with their names.
    std::vector<QByteArrayView> colors;
    std::vector<QByteArrayView> data;
};
