#include "RecentDownloads.h"

#include "Clock.h"
#include "DownloadLifetime.h"
#include "Log.h"
#include "RecentChats.h"

#include <QDirIterator>
#include <algorithm>

namespace {

const Log logger("RecentChats");

constexpr qint64 maxMedia = 512 << 20;

struct Download {
    QString file;
    qint64 size;
    QDateTime changed;

    bool removable() const { return DownloadLifetime::removable(file, Clock::date()); }
};

/// Files for other programs are each in a folder of their own.
QString entryOf(const QString& file) {
    const auto folder = QFileInfo(file).path();
    return QFileInfo(folder).suffix() == u"files" ? folder : file;
}

std::vector<Download> removableDownloads(const QString& folder) {
    std::vector<Download> downloads;
    QDirIterator files(folder, QDir::Files | QDir::Hidden | QDir::NoSymLinks, QDirIterator::Subdirectories);
    while (files.hasNext()) {
        files.next();
        const auto info = files.fileInfo();
        Download download{info.filePath(), info.size(), info.lastModified()};
        if (download.removable())
            downloads.push_back(std::move(download));
    }
    std::ranges::stable_sort(downloads, {}, &Download::changed);
    return downloads;
}

qint64 sizeOf(const std::vector<Download>& downloads) {
    qint64 size = 0;
    for (const auto& download : downloads)
        size += download.size;
    return size;
}

/// Deletes the oldest files until the limit is reached.
void shrink(std::vector<Download> downloads, qint64 limit) {
    std::erase_if(downloads, [](const Download& download) { return !download.removable(); });
    auto size = sizeOf(downloads);
    for (const auto& download : downloads) {
        if (size <= limit)
            return;
        try {
            Files::remove(download.file);
        } catch (const FileFailure& failure) {
            logger.error("Could not clear recent chats. Error %1", failure.code());
        }
        size -= download.size;
    }
}

/// The deadlines by hashed media key. If messages disagree, the earliest one counts.
std::map<QString, DownloadLifetime::Moment> deadlines(const std::vector<SharedMessage>& messages) {
    std::map<QString, DownloadLifetime::Moment> deadlines;
    for (const auto& message : messages)
        for (const auto& part : message->content.attachments()) {
            const auto key = part.mediaKey();
            if (key.isEmpty())
                continue;
            const auto deadline =
                part.mediaURL() ? DownloadLifetime::deadline(part) : DownloadLifetime::distantPast;
            auto& earliest = deadlines.emplace(Files::hashedName(key), deadline).first->second;
            earliest = std::min(earliest, deadline);
        }
    return deadlines;
}

} // namespace

void RecentDownloads::scheduleTrim() {
    const auto account = RecentChats::of(session);
    if (account && !trimming)
        trimming = scope.start([account]() -> Task<> {
            // Trim once after several downloads in a row.
            co_await sleepFor(350ms);
            co_await trim(account, maxMedia);
        });
}

Task<> RecentDownloads::trim(Account account, qint64 limit) {
    auto downloads =
        co_await inBackground([folder = account->media()] { return removableDownloads(folder); });
    if (sizeOf(downloads) <= limit)
        co_return;

    std::map<QString, QStringList> folders;
    for (const auto& download : downloads)
        folders[QFileInfo(QFileInfo(entryOf(download.file)).path()).fileName()].append(download.file);
    for (const auto& [folder, files] : folders)
        co_await reconcile(account, files, folder);
    co_await inBackground([downloads = std::move(downloads), limit] { shrink(downloads, limit); });
}

Task<> RecentDownloads::reconcile(Account account, QStringList files, QString folder) {
    if (std::ranges::all_of(files, &DownloadLifetime::isPreview))
        co_return;
    auto messages = co_await account->attachmentHistory(folder);
    co_await inBackground([files = std::move(files), messages = std::move(messages)] {
        const auto known = deadlines(messages);
        for (const auto& file : files)
            if (const auto found = known.find(QFileInfo(entryOf(file)).completeBaseName());
                found != known.end())
                DownloadLifetime::record(file, found->second);
    });
}
