#include "MediaDetails.h"

#include "MessagePart.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QLocale>
#include <QStringList>
#include <cmath>

std::optional<QString> durationLabel(const MessagePart& part) {
    const auto seconds = part.seconds();
    // Ignore invalid numbers, and durations that would overflow.
    if (!seconds || !(*seconds > 0) || !(*seconds < 1e15))
        return std::nullopt;
    const auto whole = qint64(std::ceil(*seconds));
    return QStringLiteral("%1:%2").arg(whole / 60).arg(whole % 60, 2, 10, QChar('0'));
}

QString mediaDetails(const MessagePart& part) {
    const auto translated = [](const char* text) {
        return QCoreApplication::translate("MediaDetails", text);
    };
    QStringList details;
    if (part.type == u"video")
        details += translated("Play video");
    else if (part.type == u"voice" || part.type == u"audio" || part.type == u"audio_content")
        details += translated("Play audio");
    else if (const auto extension = QFileInfo(part.label()).suffix(); !extension.isEmpty())
        details += extension.toUpper();
    else
        details += translated("File");
    if (const auto duration = durationLabel(part))
        details += *duration;
    if (part.fileSize > 0)
        details += QLocale().formattedDataSize(*part.fileSize, 1, QLocale::DataSizeSIFormat);
    return details.join(QStringLiteral(" · "));
}
