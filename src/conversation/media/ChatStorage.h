#pragma once

#include "Chat.h"
#include "DownloadKind.h"
#include "Task.h"

#include <QSet>

class RecentChats;

/// How many bytes an account's chats take on this computer.
struct ChatStorage {
    /// Messages and other records.
    qint64 chats = 0;
    /// Downloads that can be fetched again, by their kind.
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
    struct Room {
        /// "other" for all chats that nobody knows any more.
        QString id;
        QString name;
        /// Names of its media folders.
        QSet<QString> folders;
        ChatStorage usage;
        bool operator==(const Room&) const = default;
    };

    ChatStorage usage;
    /// The largest first.
    std::vector<Room> rooms;
    bool operator==(const ChatStorageReport&) const = default;
};

/// Some of an account's downloads. What is none stands for all.
struct DownloadScope {
    std::optional<QSet<QString>> folders;
    std::optional<DownloadKind> kind;
};

/// Measures an account's folder. `loaded` names the chats better than what the disk knows of them.
Task<ChatStorageReport> storageReport(std::shared_ptr<RecentChats> account, QList<Chat> loaded);
/// Stops these downloads and deletes what can be fetched again.
Task<> clearDownloads(std::shared_ptr<RecentChats> account, DownloadScope scope);
