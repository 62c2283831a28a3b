#include "PlayingTime.h"

#include <algorithm>

namespace {

qint64 wholeSeconds(double seconds) {
    // Limit the value so that it fits into the integer. NaN becomes 0.
    return seconds > 0 ? qint64(std::min(seconds, 1e15)) : 0;
}

} // namespace

QString playingTime(double seconds) {
    const auto whole = wholeSeconds(seconds);
    return QStringLiteral("%1:%2").arg(whole / 60).arg(whole % 60, 2, 10, QLatin1Char('0'));
}

QString runningTime(double seconds) {
    const auto whole = wholeSeconds(seconds);
    if (whole < 3600)
        return playingTime(seconds);
    return QStringLiteral("%1:%2:%3")
        .arg(whole / 3600)
        .arg(whole / 60 % 60, 2, 10, QLatin1Char('0'))
        .arg(whole % 60, 2, 10, QLatin1Char('0'));
}

#include "moc_PlayingTime.cpp"
