#pragma once

#include "Task.h"

#include <QByteArray>
#include <QString>

/// Functions for uncompressed sound with 16 bits per sample and one channel.
namespace sound {

constexpr int rate = 22050;
constexpr qsizetype bytesOf(int milliseconds) {
    return 2 * qsizetype(rate) * milliseconds / 1000;
}
constexpr int millisecondsOf(qsizetype bytes) {
    return int(bytes * 1000 / (2 * rate));
}

/// From 0 to 1.
double loudness(const QByteArray& samples);

/// Speaks a text with `espeak-ng`, or hums it if that isn't installed. `timbre` is a variant of its voices,
/// such as "f3".
Task<QByteArray> speak(QString text, QString timbre, QString language = QStringLiteral("en"));

QByteArray asWav(const QByteArray& samples);

} // namespace sound
