#pragma once

#include "RecentChats.h"
#include "Service.h"

#include <QTemporaryDir>

/// An account with 500 chats and 100,000 messages, the same in each run. They are on a service in this
/// process, and in the cache of a program that has already loaded them.
class SampleAccount {
public:
    /// Created on first use.
    static SampleAccount& shared();

    /// Posts a new message from Hana to the longest chat.
    ChatMessage receive();
    /// Adds a chat full of photos, older than the others and not cached, and returns its id.
    QString addPhotos();
    /// Like `addPhotos`, but with links to pages, videos, posts and songs.
    QString addLinks();
    /// Adds a chat for each text that is hard to lay out, and returns their ids, separated by spaces.
    QString addLongMessages();

    Service service;
    const QString account;
    /// The home folder of the program.
    QTemporaryDir home;
    RecentChats recent;
    HistoryIndex index;
    /// The scopes for a search in all chats, by the chats' ids.
    std::map<QString, HistoryIndex::Scope> scopes;
    Chat longChat;
    HistoryPage longHistory;

private:
    SampleAccount();
    void addChat(int messages);
    /// Adds a group with messages from Hana, beginning a year ago, and returns its id.
    QString addOldChat(const QString& title, const std::vector<QJsonObject>& contents);
    ChatMessage asReceived(const service::Message& message) const;

    QList<Chat> rows;
};
