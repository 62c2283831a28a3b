#pragma once

#include "Chat.h"
#include "DownloadKind.h"
#include "Task.h"

#include <QSet>

class RecentChats;

/// The disk space that an account's chats use, in bytes.
struct ChatStorage {
    /// Messages and other records.
    qint64 chats = 0;
    /// Files that can be downloaded again, by their kind.
    std::array<qint64, downloadKinds.size()> downloads{};
    /// Files that may be the only copies left.
    qint64 kept = 0;
    bool operator==(const ChatStorage&) const = default;

    qint64& operator[](DownloadKind kind) { return downloads[size_t(kind)]; }
    qint64 operator[](DownloadKind kind) const { return downloads[size_t(kind)]; }
    qint64 cache() const;
    qint64 total() const { return chats + cache() + kept; }
};

struct ChatStorageReport {
    struct ChatUsage {
        /// The name of the chat's media folder, or "other" for all unknown chats together.
        QString id;
        QString name;
        /// Names of its media folders.
        QSet<QString> folders;
        ChatStorage usage;
        bool operator==(const ChatUsage&) const = default;
    };

    ChatStorage usage;
    /// The largest first.
    std::vector<ChatUsage> chats;
    bool operator==(const ChatStorageReport&) const = default;
};

/// Selects some of an account's downloads. Without a value, all folders or kinds are selected.
struct DownloadScope {
    std::optional<QSet<QString>> folders;
    std::optional<DownloadKind> kind;
};

/// Measures an account's folder. `loaded` contains chats whose names are newer than those on the disk.
Task<ChatStorageReport> storageReport(std::shared_ptr<RecentChats> account, QList<Chat> loaded);
/// Stops these downloads, and deletes the files that can be downloaded again.
Task<> clearDownloads(std::shared_ptr<RecentChats> account, DownloadScope scope);
