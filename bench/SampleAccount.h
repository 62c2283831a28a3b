#pragma once

#include "RecentChats.h"
#include "Service.h"

#include <QTemporaryDir>

/// Nora's 500 chats with 100,000 messages: on a service in this process, and in the folders of a program that
/// has seen them all. Each time the same ones.
class SampleAccount {
public:
    /// Made when it is first asked for.
    static SampleAccount& shared();

    /// A new one in the chat with the most messages.
    ChatMessage receive();
    /// A chat with 500 photos, older than the others and not seen yet.
    QString addPhotos();
    /// The same with 500 links to pages, videos, posts and songs.
    QString addLinks();

    Service service;
    const QString account;
    /// The program's, for its user.
    QTemporaryDir home;
    RecentChats recent;
    HistoryIndex index;
    /// What a search covers.
    std::map<QString, HistoryIndex::Scope> scopes;
    Chat longChat;
    HistoryPage longHistory;

private:
    SampleAccount();
    void addChat(int messages);
    /// Messages by Hana, one after the other.
    QString addOldChat(const QString& title, const std::vector<QJsonObject>& contents);
    ChatMessage asReceived(const service::Message& message) const;

    QList<Chat> rows;
};
