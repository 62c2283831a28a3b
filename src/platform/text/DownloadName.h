#pragma once

#include <QUrl>
#include <optional>

/// What is known of a file that others sent.
struct RemoteFile {
    QString name;
    std::optional<QString> mediaType;
    std::optional<QUrl> url;
    bool video = false;
};

/// The name under which such a file is stored: never a path, with a fitting extension where it had none, but
/// never with that of a program, and no longer than file systems take.
QString downloadName(const RemoteFile& file, const QString& fallback);

/// The last part of a name or path, for a file in a folder that the program or the person has chosen. Never
/// that of a hidden file; the fallback where nothing usable is left.
QString safeFileName(const QString& name, const QString& fallback);

/// "report 2.pdf" for the second "report.pdf"; the first keeps its name. No longer than file systems take.
QString numberedFileName(const QString& name, int number);
