#pragma once

#include "Api.h"

#include <map>
#include <set>

namespace service {

struct Frame;

/// The realtime channel at "/ws". Keeps track of the connected clients, and sends them events.
class Hub {
public:
    Hub(Server& server, Sessions& sessions, World& world);

    /// Sends an event to all connections of these accounts, apart from `except`.
    void sendEvent(const std::vector<QString>& accounts, const QString& type, const QJsonObject& payload,
                   const Channel* except = nullptr);
    /// Sends an event to the members of a chat. With `watching`, only connections that have subscribed to the
    /// chat get it.
    void notifyChat(const Chat& chat, const QString& type, QJsonObject payload,
                    const QString& exceptAccount = {}, bool watching = false);

    bool isOnline(const QString& account) const;
    /// Whether `watcher` sees the account as online. They don't see each other if one has blocked the other.
    bool isOnline(const QString& account, const QString& watcher) const;
    /// Shows people of the sample world as online without a connection.
    void setPresent(const QString& account, bool present);
    /// Notifies the clients that watch this account whether it is online.
    void presenceChanged(const QString& account);
    /// Ends this account's subscriptions to the presence of others. Its clients have to subscribe again.
    void invalidatePresence(const QString& watcher);

    /// An event in the format of the realtime channel.
    QJsonObject message(const QString& type, const QJsonObject& payload) const;
    std::vector<Channel*> channels(const QString& account) const;
    /// Whether any client has subscribed to the chat.
    bool isWatched(const Chat& chat) const;

    /// Called when a device sends a signal about a call. May throw a `Refusal`.
    std::function<void(const QString& account, const QJsonObject& payload, const Channel& sender)>
        onCallSignal;

private:
    /// A connection's subscription to the presence of other accounts. The client has to renew it before it
    /// expires.
    struct Lease {
        QString request;
        std::set<QString> accounts;
        std::chrono::milliseconds expires;
        int sequence = 0;
    };
    struct Client {
        Channel* channel;
        /// Empty until the client has signed in.
        QString account;
        std::set<QString> chats;
        std::optional<Lease> lease;
    };

    void receive(Client& client, const QByteArray& text);
    void signIn(Client& client, const Frame& frame);
    void pong(Client& client, const Frame& frame);
    void subscribe(Client& client, const Frame& frame);
    void type(Client& client, const Frame& frame);
    void watchPresence(Client& client, const Frame& frame);
    void passCallSignal(Client& client, const Frame& frame);
    void listComputers(Client& client, const Frame& frame);
    void setEngine(Client& client, const Frame& frame);
    void setCloudEngine(const Client& client, const Frame& frame);

    const Chat& chatOf(const Client& client, const QString& id) const;
    void answer(const Client& client, const Frame& frame, const QString& type,
                const QJsonObject& payload = {}) const;
    void sendPresence(Client& client, const QString& account);
    void removeClient(const Channel* channel);

    Sessions& sessions;
    World& world;
    std::map<const Channel*, Client> clients;
};

} // namespace service
