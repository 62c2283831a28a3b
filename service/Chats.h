#pragma once

#include "Hub.h"
#include "Wire.h"

namespace service {

/// What can be done with chats and messages, and who is told of it. Requests, agents and tests go through
/// here.
class Chats {
public:
    struct Draft {
        QString author;
        QJsonObject content;
        QString role = "user";
        std::optional<QString> requestId;
        std::optional<QString> parent;
        std::vector<QString> mentions;
        QJsonObject metadata;
        /// Now, when there is none; else later than that of the chat's last message.
        std::optional<QString> created;
    };
    using History = std::vector<const Message*>;

    Chats(World& world, Hub& hub, const Wire& wire);

    /// These refuse what the account is no member of.
    const Chat& chat(const QString& id, const QString& account) const;
    const Message& message(const QString& id, const QString& account) const;
    /// The one that the request's path names as {id}, and the {message} in it.
    const Chat& chat(const Call& call) const;
    const Message& message(const Call& call) const;

    /// Every message of a chat in order: the one with the sequence id N stands at N - 1.
    const History& history(const QString& chat) const;
    /// Whether this member may see it: neither cleared nor deleted, and no step of an agent's work.
    bool isVisible(const Message& message, const Member& member) const;
    /// The newest that this member sees; none when there is none.
    const Message* last(const Chat& chat, const Member& member) const;
    int unread(const Chat& chat, const Member& member) const;
    bool hasUnreadMention(const Chat& chat, const Member& member) const;
    /// As the inbox shows it to this account.
    QJsonObject row(const Chat& chat, const QString& account) const;

    /// Null while there is none.
    const Chat* knownDirect(const QString& account, const QString& other) const;
    /// The one there is, or a new one.
    const Chat& direct(const QString& account, const QString& other);
    /// The first member is its owner.
    const Chat& group(const QString& title, const std::vector<QString>& members,
                      const std::optional<QString>& requestId = {});
    void leave(const Chat& chat, const QString& account);
    void disband(const Chat& chat);
    void changeMember(const Chat& chat, const QString& account, const std::function<void(Member&)>& change);

    /// What somebody did in a chat.
    struct Event {
        QString type;
        /// Follows their name.
        QString text;
        /// Whom it befell, and what is new; without them it is about who did it.
        QJsonObject data = {};
    };
    /// A line about it in the chat.
    void note(const Chat& chat, const QString& account, const Event& event);
    /// A second one with the same request id is the first one.
    const Message& post(const Chat& chat, Draft draft);
    /// By somebody who has no program to tell what they read: they have read what was said before.
    const Message& say(const Chat& chat, Draft draft);
    /// Any change that members learn of by reading the message again.
    void change(const Message& message, const std::function<void(Message&)>& change);
    void react(const Message& message, const QString& account, const QString& emoji, bool add);
    void recall(const Message& message);
    /// For this account alone.
    void remove(const Message& message, const QString& account);
    void read(const Chat& chat, const QString& account, qint64 through);
    void clear(const Chat& chat, const QString& account, qint64 through);

    /// Agents listen here for what they are asked.
    std::function<void(const Chat& chat, const Message& message)> onPosted;

private:
    QString nextTime();
    void tell(const QString& event, const Message& message) const;

    World& world;
    Hub& hub;
    const Wire& wire;
    std::map<QString, History> histories;
    /// No two messages get the same time: clients sort and page by it.
    QDateTime latest = QDateTime::fromMSecsSinceEpoch(0);
};

/// Text as the content of a message.
QJsonObject textContent(const QString& text);
/// A file as the content of a message: a "video", "voice", "audio" or "file".
QJsonObject mediaContent(const QString& type, const Media& media);
/// As a part of one; an "image" is part of a text.
QJsonObject mediaPart(const QString& type, const Media& media);

} // namespace service
