#include "DownloadName.h"

#include "FileKind.h"
#include "ShownName.h"

#include <QMap>
#include <QMimeDatabase>
#include <algorithm>

namespace {

const QMap<QString, QString> videos{{"video/mp4", "mp4"},        {"video/quicktime", "mov"},
                                    {"video/webm", "webm"},      {"video/x-m4v", "m4v"},
                                    {"video/x-matroska", "mkv"}, {"video/3gpp", "3gp"},
                                    {"video/x-msvideo", "avi"}};

/// The position of the dot before the extension, or the end of the name. A leading dot marks a hidden file,
/// not an extension, and digits alone belong to a date or time.
qsizetype endOfStem(const QString& name) {
    const auto dot = name.lastIndexOf(u'.');
    const auto isExtension = dot > 0 && std::any_of(name.begin() + dot + 1, name.end(),
                                                    [](QChar letter) { return !letter.isDigit(); });
    return isExtension ? dot : name.size();
}

QString extensionOf(const QString& name) {
    return name.mid(endOfStem(name) + 1).toLower();
}

QString typeOf(const QString& extension) {
    const auto type = QMimeDatabase().mimeTypeForFile("a." + extension, QMimeDatabase::MatchExtension);
    return type.isDefault() ? QString() : type.name();
}

QString videoName(const QString& name, const QString& mediaType, const QString& urlExtension) {
    const auto extension = extensionOf(name);
    if (videos.values().contains(extension) ||
        (!extension.isEmpty() && typeOf(extension).startsWith("video/")))
        return name;
    return name + '.' +
           videos.value(mediaType, videos.values().contains(urlExtension) ? urlExtension : QString("mp4"));
}

QString withExtension(const QString& name, const RemoteFile& file) {
    const auto mediaType = file.mediaType.value_or(QString()).section(u';', 0, 0).trimmed().toLower();
    const auto urlExtension = file.url ? extensionOf(file.url->fileName()) : QString();
    if (file.video || videos.contains(mediaType))
        return videoName(name, mediaType, urlExtension);
    if (!extensionOf(name).isEmpty())
        return name;
    const auto known = QMimeDatabase().mimeTypeForName(mediaType);
    if (known.isValid() && FileKind::mayName(known.name()) && !known.preferredSuffix().isEmpty())
        return name + '.' + known.preferredSuffix();
    return FileKind::mayName(typeOf(urlExtension)) ? name + '.' + urlExtension : name;
}

/// Shortens a text to this many bytes of UTF-8, and removes whole characters only.
QString shortened(QString text, qsizetype bytes) {
    // First cut most of it in one step, because names from other people may be very long.
    text.truncate(bytes);
    while (text.toUtf8().size() > bytes || (!text.isEmpty() && text.back().isHighSurrogate()))
        text.chop(text.size() > 1 && text.back().isLowSurrogate() ? 2 : 1);
    return text;
}

} // namespace

QString safeFileName(const QString& name, const QString& fallback) {
    // Ignore slashes at the end.
    const auto parts = name.split(u'/', Qt::SkipEmptyParts);
    const auto last = parts.isEmpty() ? QString() : parts.last();
    if (last.contains(QChar::Null))
        return fallback;
    const auto shown = shownName(last);
    // A leading dot would hide the file, and some hidden files are executed at the next login.
    const auto start =
        std::ranges::find_if(shown, [](QChar letter) { return letter != '.' && letter != ' '; });
    return start == shown.end() ? fallback : shown.sliced(start - shown.begin());
}

QString numberedFileName(const QString& name, int number) {
    constexpr qsizetype maxNameLength = 255; // bytes
    constexpr qsizetype maxExtensionLength = 32;
    const auto addition = number > 1 ? QStringLiteral(" %1").arg(number) : QString();
    auto end = endOfStem(name);
    if (name.mid(end).toUtf8().size() > maxExtensionLength)
        end = name.size();
    const auto ending = addition + name.mid(end);
    return shortened(name.left(end), maxNameLength - ending.toUtf8().size()) + ending;
}

QString downloadName(const RemoteFile& file, const QString& fallback) {
    return numberedFileName(withExtension(safeFileName(file.name, fallback), file), 1);
}
