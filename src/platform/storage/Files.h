#pragma once

#include "Failure.h"
#include "Installation.h"

#include <QByteArray>
#include <functional>
#include <optional>

/// Names this program's folders, its item among the secrets and its service on the session bus.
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

/// Roots of what the user keeps and of what can be fetched again. Every program has its folder in them: ours
/// is named by `bundleIdentifier`. In Qt's test mode (QStandardPaths::setTestModeEnabled) both lie in a
/// folder that is empty at first and goes with the process.
QString applicationSupport();
QString caches();

/// Makes the folder and those above it; new ones are for their owner only.
void makeFolder(const QString& path);
/// None when there is no such file.
std::optional<QByteArray> read(const QString& path);
/// Written to the side, flushed and renamed: after a crash the old or the new content stands there, whole.
void write(const QString& path, const QByteArray& content);
/// The same without waiting for the disk, for what can be fetched again: a power cut may leave it empty.
void writeCache(const QString& path, const QByteArray& content);
/// Deletes a file, or a folder with everything in it. A missing one is no error.
void remove(const QString& path);
/// Copies a file to where none is. It ends early, with nothing left behind, once it is no longer wanted.
/// False then.
bool copy(const QString& from, const QString& to, const std::function<bool()>& isWanted);
/// Fails when something stands there already.
void move(const QString& from, const QString& to);

/// Extended attributes ("user." is added to the name). File systems may refuse them: then nothing is kept.
std::optional<QByteArray> attribute(const QString& path, const QString& name);
bool setAttribute(const QString& path, const QString& name, const QByteArray& value);

/// The lower-case hexadecimal SHA-256, for names of files and folders.
QString hashedName(const QString& text);

} // namespace Files
