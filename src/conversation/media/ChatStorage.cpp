#include "ChatStorage.h"

#include "Clock.h"
#include "DownloadLifetime.h"
#include "MediaCache.h"
#include "RecentChats.h"
#include "RecentDownloads.h"

#include <QCoreApplication>
#include <QDir>
#include <filesystem>
#include <numeric>

namespace {

struct StoredFile {
    QString path;
    /// The name of its chat's media folder; empty for other files.
    QString folder;
    qint64 size;
};
using StoredFiles = std::vector<StoredFile>;

/// Finds all files in a folder and below. Throws if a folder can't be read, because all sums would be wrong
/// without its files. Files that are deleted meanwhile are ignored.
void collect(const std::filesystem::path& folder, const QDir& account, StoredFiles& found) {
    std::error_code problem;
    for (std::filesystem::directory_iterator entry(folder, problem), end; entry != end;
         entry.increment(problem)) {
        std::error_code gone;
        if (entry->is_symlink(gone))
            continue;
        if (entry->is_directory(gone)) {
            collect(entry->path(), account, found);
        } else if (entry->is_regular_file(gone)) {
            const auto path = QFile::decodeName(entry->path().c_str());
            const auto place = account.relativeFilePath(path).split('/');
            const bool isMedia = place.size() > 2 && place.front() == u"Media";
            const auto size = entry->file_size(gone);
            if (!gone)
                found.push_back({path, isMedia ? place[1] : QString(), qint64(size)});
        }
    }
    if (problem && problem != std::errc::no_such_file_or_directory)
        throw FileFailure(QFile::decodeName(folder.c_str()), problem.value());
}

StoredFiles storedFiles(const QString& account) {
    StoredFiles found;
    collect(QFile::encodeName(account).toStdString(), QDir(account), found);
    return found;
}

/// Updates how long the files can be downloaded again, which depends on their messages.
Task<> reconcile(std::shared_ptr<RecentChats> account, StoredFiles files) {
    std::map<QString, QStringList> folders;
    for (const auto& file : files)
        if (!file.folder.isEmpty() && !DownloadLifetime::isPreview(file.path))
            folders[file.folder].append(file.path);
    for (const auto& [folder, paths] : folders)
        co_await RecentDownloads::reconcile(account, paths, folder);
}

ChatStorageReport reportOf(const StoredFiles& files, const std::map<QString, QString>& names) {
    ChatStorageReport report;
    std::map<QString, ChatStorageReport::ChatUsage> chats;
    const auto now = Clock::date();
    for (const auto& [path, folder, size] : files) {
        if (folder.isEmpty()) {
            report.usage.chats += size;
            continue;
        }
        const auto name = names.find(folder);
        const bool isKnown = name != names.end();
        auto& chat = chats[isKnown ? folder : QStringLiteral("other")];
        chat.name = isKnown ? name->second : QCoreApplication::translate("ChatStorage", "Other chats");
        chat.folders.insert(folder);
        const bool isRemovable = DownloadLifetime::removable(path, now);
        for (auto* const usage : {&report.usage, &chat.usage})
            (isRemovable ? (*usage)[downloadKindOf(path)] : usage->kept) += size;
    }
    for (auto& [id, chat] : chats) {
        chat.id = id;
        report.chats.push_back(std::move(chat));
    }
    std::ranges::stable_sort(report.chats, std::greater(),
                             [](const ChatStorageReport::ChatUsage& chat) { return chat.usage.total(); });
    return report;
}

void removeWhatCanBeFetched(const StoredFiles& files) {
    const auto now = Clock::date();
    for (const auto& file : files)
        if (DownloadLifetime::removable(file.path, now))
            Files::remove(file.path);
}

} // namespace

qint64 ChatStorage::cache() const {
    return std::accumulate(downloads.begin(), downloads.end(), qint64());
}

Task<ChatStorageReport> storageReport(std::shared_ptr<RecentChats> account, QList<Chat> loaded) {
    const auto known = co_await account->read<QList<Chat>>();
    std::map<QString, QString> names;
    for (const auto& chats : {known.value_or(QList<Chat>()), loaded})
        for (const auto& chat : chats)
            names.insert_or_assign(Files::hashedName(chat.conversationId), chat.name());
    const auto files = co_await inBackground([folder = account->directory] { return storedFiles(folder); });
    co_await reconcile(account, files);
    co_return co_await inBackground([files, names] { return reportOf(files, names); });
}

Task<> clearDownloads(std::shared_ptr<RecentChats> account, DownloadScope scope) {
    MediaCache::stopDownloads(*account, scope.folders, scope.kind);
    auto files = co_await inBackground([folder = account->directory] { return storedFiles(folder); });
    std::erase_if(files, [&](const StoredFile& file) {
        return file.folder.isEmpty() || (scope.folders && !scope.folders->contains(file.folder)) ||
               (scope.kind && downloadKindOf(file.path) != *scope.kind);
    });
    co_await reconcile(account, files);
    co_await inBackground([files] { removeWhatCanBeFetched(files); });
}
