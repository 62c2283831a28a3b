#pragma once

#include "Hub.h"
#include "WireFormat.h"

namespace service {

/// Changes chats and messages, and notifies their members. Used by requests, agents and tests.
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
        /// The time of the message, by default now. It has to be later than that of the chat's last message.
        std::optional<QString> created;
    };
    using History = std::vector<const Message*>;

    Chats(World& world, Hub& hub, const WireFormat& wire);

    /// These throw a `Refusal` if the account isn't a member of the chat.
    const Chat& chat(const QString& id, const QString& account) const;
    const Message& message(const QString& id, const QString& account) const;
    /// These return the chat {id} in the path of the request, and its {message}.
    const Chat& chat(const Call& call) const;
    const Message& message(const Call& call) const;

    /// All messages of a chat in order. The message with the sequence id N has the index N - 1.
    const History& history(const QString& chat) const;
    /// Whether this member can see the message: it is neither cleared nor deleted, nor a step of an agent's
    /// work.
    bool isVisible(const Message& message, const Member& member) const;
    /// The newest message that this member can see, or null.
    const Message* last(const Chat& chat, const Member& member) const;
    int unread(const Chat& chat, const Member& member) const;
    bool hasUnreadMention(const Chat& chat, const Member& member) const;
    /// The chat as it appears in the inbox of this account.
    QJsonObject row(const Chat& chat, const QString& account) const;

    /// Returns the chat between two people, or null if there is none.
    const Chat* knownDirect(const QString& account, const QString& other) const;
    /// Returns the chat between two people, and creates it if necessary.
    const Chat& direct(const QString& account, const QString& other);
    /// Creates a group that belongs to the first member. A repeated request returns the existing group.
    const Chat& group(const QString& title, const std::vector<QString>& members,
                      const std::optional<QString>& requestId = {});
    void leave(const Chat& chat, const QString& account);
    void disband(const Chat& chat);
    void changeMember(const Chat& chat, const QString& account, const std::function<void(Member&)>& change);

    /// An action of a member that is shown as a line in the chat.
    struct Event {
        QString type;
        /// The text after the member's name.
        QString text;
        /// More details. "user_id" is the person whom the action affects, by default the member who acted.
        QJsonObject data = {};
    };
    /// Adds a line about the event to the chat.
    void note(const Chat& chat, const QString& account, const Event& event);
    /// Posts a message. If the author has already sent one with the same request id, returns that one.
    const Message& post(const Chat& chat, Draft draft);
    /// Like `post`, but also marks all earlier messages as read, for authors without a program that does so.
    const Message& say(const Chat& chat, Draft draft);
    /// Changes a message, and sends the new version to the members.
    void change(const Message& message, const std::function<void(Message&)>& change);
    void react(const Message& message, const QString& account, const QString& emoji, bool add);
    void recall(const Message& message);
    /// Deletes a message for this account only.
    void remove(const Message& message, const QString& account);
    void read(const Chat& chat, const QString& account, qint64 through);
    void clear(const Chat& chat, const QString& account, qint64 through);

    /// Called for each new message. Agents use this to answer.
    std::function<void(const Chat& chat, const Message& message)> onPosted;

private:
    QString nextTime();
    void notifyMembers(const QString& event, const Message& message) const;

    World& world;
    Hub& hub;
    const WireFormat& wire;
    std::map<QString, History> histories;
    /// The time of the newest message. The next one gets a later time, because clients sort and page by it.
    QDateTime latest = QDateTime::fromMSecsSinceEpoch(0);
};

/// Text as the content of a message.
QJsonObject textContent(const QString& text);
/// A file as the content of a message: a "video", "voice", "audio" or "file".
QJsonObject mediaContent(const QString& type, const Media& media);
/// A file as a part of a message. An "image" is only used as a part of a text message.
QJsonObject mediaPart(const QString& type, const Media& media);

} // namespace service
