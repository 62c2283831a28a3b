#include "ShareExport.h"

#include "Files.h"
#include "JsonCodecs.h"
#include "SharePackage.h"
#include "Task.h"

#include <QDateTime>
#include <QDir>
#include <QScopeGuard>
#include <QUrl>
#include <cerrno>

namespace {

constexpr qint64 maxFileSize = 256 << 20;
constexpr qint64 maxWait = 24 * 60 * 60;

void purge(const QString& container, const QString& own) {
    const auto now = QDateTime::currentDateTimeUtc();
    for (const auto& entry : QDir(container).entryInfoList(QDir::AllEntries | QDir::Hidden | QDir::System |
                                                           QDir::NoDotAndDotDot)) {
        const auto made = entry.birthTime();
        if (entry.fileName() == own || !made.isValid() || made.secsTo(now) <= maxWait)
            continue;
        try {
            Files::remove(entry.filePath());
        } catch (const FileFailure&) {
            // The next share tries to delete it again.
        }
    }
}

/// Copies the file into the folder, and returns the name of the copy.
QString copy(const QString& file, const QString& folder, const std::function<bool()>& isWanted) {
    const auto source = QFileInfo(file).canonicalFilePath();
    const QFileInfo info(source);
    if (source.isEmpty())
        throw FileFailure(file, ENOENT);
    if (!info.isFile())
        throw FileFailure(file, info.isDir() ? EISDIR : EINVAL);
    if (info.size() > maxFileSize)
        throw FileFailure(file, EFBIG);
    Files::makeFolder(folder);
    const auto name = QFileInfo(file).fileName();
    if (!Files::copy(source, folder + '/' + name, isWanted))
        throw Interrupted();
    return name;
}

bool isWebAddress(const QUrl& address) {
    return (address.scheme() == u"http" || address.scheme() == u"https") && !address.host().isEmpty();
}

} // namespace

QUuid stageShare(const SharedThings& things, const QString& container,
                 const std::function<bool()>& isWanted) {
    const auto id = QUuid::createUuid();
    const auto name = id.toString(QUuid::WithoutBraces).toUpper();
    const auto folder = container + '/' + name;
    Files::makeFolder(folder);
    auto undo = qScopeGuard([&] {
        try {
            Files::remove(folder);
        } catch (const FileFailure&) {
            // `purge` deletes the folder later.
        }
    });
    purge(container, name);

    SharePackage::Contents contents;
    QStringList texts;
    for (const auto& item : things.items) {
        const QUrl address(item);
        if (isWebAddress(address)) {
            texts.append(item);
            continue;
        }
        // Other schemes aren't supported. But file names can contain a colon, too.
        if (!address.scheme().isEmpty() && !address.isLocalFile() && !QFileInfo::exists(item))
            throw FileFailure(item, EPROTONOSUPPORT);
        const auto file = address.isLocalFile() ? address.toLocalFile() : QFileInfo(item).absoluteFilePath();
        contents.names.push_back(copy(file, folder + '/' + QString::number(contents.names.size()), isWanted));
    }
    if (!things.text.isEmpty() && !texts.contains(things.text))
        texts.prepend(things.text);
    contents.text = texts.join('\n');
    Files::write(folder + "/items.json", encodeJson(contents));
    SharePackage::read(id, container);
    if (!isWanted())
        throw Interrupted();
    undo.dismiss();
    return id;
}
