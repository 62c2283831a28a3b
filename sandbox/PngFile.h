#pragma once

#include <QByteArray>
#include <QRect>
#include <chrono>
#include <vector>

/// Splits a PNG file into its still picture and the frames of its animation. Embedded texts are left out,
/// because they can decompress to gigabytes.
class PngFile {
public:
    /// The number of bytes at the beginning of a file that contain the size.
    static constexpr qint64 head = 33;

    explicit PngFile(const QByteArray& content);

    /// The still picture as a separate PNG file.
    QByteArray still() const;

    struct Frame {
        QRect place;
        std::chrono::milliseconds duration;
        /// Whether the frame is drawn over the existing picture, instead of replacing a part of it.
        bool isBlended;
        enum class End { stays, isCleared, isTakenBack } end;
        std::vector<QByteArrayView> data;
    };
    /// Empty if the picture isn't animated.
    std::vector<Frame> frames;
    QSize size;
    /// How many times the animation is shown; 0 means forever.
    quint32 loopCount = 0;

    /// The frame as a separate PNG file with the size of its `place`.
    QByteArray picture(const Frame& frame) const;

private:
    QByteArray assemble(const QSize& size, const std::vector<QByteArrayView>& data) const;

    QByteArray content;
    /// The rest of the header after the size: bit depth, colour type and so on.
    QByteArrayView kind;
    /// The chunks about colours and transparency, including their names.
    std::vector<QByteArrayView> colors;
    std::vector<QByteArrayView> data;
};
