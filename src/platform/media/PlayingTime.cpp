#include "PlayingTime.h"

#include <algorithm>

QString playingTime(double seconds) {
    // Longer than any file plays. What is no number counts as nothing.
    const auto whole = seconds > 0 ? qint64(std::min(seconds, 1e15)) : 0;
    return QStringLiteral("%1:%2").arg(whole / 60).arg(whole % 60, 2, 10, QLatin1Char('0'));
}

#include "moc_PlayingTime.cpp"
