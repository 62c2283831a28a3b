#pragma once

#include "Failure.h"
#include "Installation.h"

#include <QByteArray>
#include <functional>
#include <optional>

/// The name of this program's folders, its item in the keyring and its service on the session bus.
inline const QString bundleIdentifier =
    isInstalled() ? QStringLiteral("com.vyn.VynOS") : QStringLiteral("com.vyn.VynOS.local");

/// A file that could not be read, written, moved or deleted.
class FileFailure final : public Failure {
public:
    FileFailure(QString path, int error);
    QString description() const override;
    int code() const override { return error; }

    QString path;
    int error;
};

namespace Files {

/// The parent folders for the user's data, and for caches. Each program has its own folder in them; that of
/// this one is `bundleIdentifier`. In Qt's test mode (QStandardPaths::setTestModeEnabled), both are in an
/// empty folder that is deleted at the end of the process.
QString applicationSupport();
QString caches();

/// Creates a folder and its parents, with access for their owner only.
void makeFolder(const QString& path);
/// Returns nothing if the file doesn't exist.
std::optional<QByteArray> read(const QString& path);
/// Writes to a temporary file, flushes it and renames it. After a crash, the file has either the complete old
/// or the complete new content.
void write(const QString& path, const QByteArray& content);
/// Like `write`, but doesn't wait for the disk. The file may be empty after a power cut, so this is only for
/// data that can be loaded again.
void writeCache(const QString& path, const QByteArray& content);
/// Deletes a file, or a folder with everything in it. A missing one is no error.
void remove(const QString& path);
/// Copies a file to a new path. If `isWanted` returns false, stops, deletes the copy and returns false.
bool copy(const QString& from, const QString& to, const std::function<bool()>& isWanted);
/// Throws if the target already exists.
void move(const QString& from, const QString& to);

/// Extended attributes of a file. "user." is added to the name. Some file systems don't support them, and
/// store nothing.
std::optional<QByteArray> attribute(const QString& path, const QString& name);
bool setAttribute(const QString& path, const QString& name, const QByteArray& value);

/// Returns the SHA-256 of a text in lower-case hexadecimal, for names of files and folders.
QString hashedName(const QString& text);

} // namespace Files
