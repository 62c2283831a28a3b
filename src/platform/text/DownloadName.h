#pragma once

#include <QUrl>
#include <optional>

/// The description of a file that another person has sent.
struct RemoteFile {
    QString name;
    std::optional<QString> mediaType;
    std::optional<QUrl> url;
    bool video = false;
};

/// Returns the name under which such a file is stored. It is never a path, and not too long for file systems.
/// A missing extension is added by the file's type, unless it would be that of a program.
QString downloadName(const RemoteFile& file, const QString& fallback);

/// Returns the last part of a name or path, for a file in a folder that the program or the person has chosen.
/// Never returns the name of a hidden file. Returns `fallback` if nothing usable is left.
QString safeFileName(const QString& name, const QString& fallback);

/// Returns "report 2.pdf" for "report.pdf" and 2, and the name itself for 1, but nothing too long for file
/// systems.
QString numberedFileName(const QString& name, int number);
