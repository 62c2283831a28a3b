#pragma once

#include "Api.h"

#include <map>
#include <set>

namespace service {

struct Frame;

/// The realtime channel at "/ws": who is connected, and what they are told.
class Hub {
public:
    Hub(Server& server, Sessions& sessions, World& world);

    /// To every open connection of these accounts.
    void tell(const std::vector<QString>& accounts, const QString& type, const QJsonObject& payload,
              const Channel* except = nullptr);
    /// To the members of a chat. `watching`: only to connections that have subscribed to it.
    void tellChat(const Chat& chat, const QString& type, QJsonObject payload,
                  const QString& exceptAccount = {}, bool watching = false);

    bool isOnline(const QString& account) const;
    /// The two don't see each other once one has blocked the other.
    bool isOnline(const QString& account, const QString& watcher) const;
    /// People of the world who are shown as online without a connection.
    void setPresent(const QString& account, bool present);
    /// Tells those who watch this account whether it is online.
    void presenceChanged(const QString& account);
    /// The watchers of this account have to ask again.
    void invalidatePresence(const QString& watcher);

    /// As it goes to a client.
    QJsonObject message(const QString& type, const QJsonObject& payload) const;
    std::vector<Channel*> channels(const QString& account) const;
    /// Whether somebody has subscribed to the chat.
    bool isWatched(const Chat& chat) const;

    /// Gets what a device tells the others of its call. May throw a `Refusal`.
    std::function<void(const QString& account, const QJsonObject& payload, const Channel& sender)>
        onCallSignal;

private:
    /// For whom a connection wants to know whether they are online; it has to ask again in time.
    struct Lease {
        QString request;
        std::set<QString> accounts;
        std::chrono::milliseconds expires;
        int sequence = 0;
    };
    struct Client {
        Channel* channel;
        /// Empty until it has signed in.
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
