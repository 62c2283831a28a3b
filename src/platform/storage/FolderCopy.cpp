#include "FolderCopy.h"

#include "DownloadName.h"
#include "Files.h"
#include "Worker.h"

#include <QCoreApplication>
#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QScopeGuard>
#include <QStandardPaths>
#include <QUuid>
#include <atomic>
#include <cerrno>
#include <cstdio>

namespace {

/// Renames a complete copy, and returns its new path.
using Settle = std::function<QString(const QString& copy)>;

QString settleAtFreeName(const QString& copy, const QString& folder, const QString& name) {
    for (int number = 1;; ++number) {
        const auto path = folder + '/' + numberedFileName(name, number);
        try {
            Files::move(copy, path);
            return path;
        } catch (const FileFailure& failure) {
            if (failure.error != EEXIST)
                throw;
        }
    }
}

QString replace(const QString& copy, const QString& path) {
    if (std::rename(QFile::encodeName(copy).constData(), QFile::encodeName(path).constData()) != 0)
        throw FileFailure(path, errno);
    return path;
}

Task<QString> copy(QString file, QString folder, Settle settle) {
    const auto isWanted = std::make_shared<std::atomic<bool>>(true);
    const auto end = qScopeGuard([isWanted] { *isWanted = false; });
    co_return co_await inBackground([file, folder, settle, isWanted] {
        const auto side = folder + "/." + QUuid::createUuid().toString(QUuid::Id128);
        try {
            return Files::copy(file, side, [&] { return isWanted->load(); }) ? settle(side) : QString();
        } catch (const FileFailure& failure) {
            QFile::remove(side);
            // The person doesn't know the temporary name, so name the folder instead.
            throw FileFailure(failure.path == side ? folder : failure.path, failure.error);
        }
    });
}

} // namespace

QString downloadFolder() {
    auto folder = QStandardPaths::writableLocation(QStandardPaths::DownloadLocation);
    QDir().mkpath(folder);
    return folder;
}

Task<QString> copyToFolder(QString file, QString folder, QString name) {
    const auto safe = safeFileName(name, QCoreApplication::translate("FolderCopy", "Attachment"));
    co_return co_await copy(
        file, folder, [folder, safe](const QString& copy) { return settleAtFreeName(copy, folder, safe); });
}

Task<> saveCopy(QString file, QString path) {
    co_await copy(file, QFileInfo(path).path(), [path](const QString& copy) { return replace(copy, path); });
}
