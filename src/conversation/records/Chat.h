#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>
#include <boost/describe.hpp>
#include <optional>
#include <vector>

/// A chat as the inbox lists it. `Conversation` is the object for a chat that is in use.
struct Chat {
    Q_GADGET
    QML_VALUE_TYPE(chat)
public:
    /// A message request that its recipient has to answer.
    struct Request {
        QString status;
        QString recipientId;
        bool operator==(const Request&) const = default;
    };

    QString conversationId;
    /// "direct" or "group" for the chats that the inbox shows.
    QString type;
    QString title;
    std::optional<QString> assistantId;
    std::optional<QString> avatarUrl;
    std::optional<QString> lastMessagePreview;
    std::optional<QString> lastMessageAt;
    std::optional<QString> lastMessageId;
    std::optional<qint64> latestSequenceId;
    std::optional<qint64> lastMessageSequenceId;
    std::optional<QString> viaAgentUserId;
    std::optional<QStringList> memberIds;
    std::optional<QString> purpose;
    std::optional<QString> historyMembershipId;
    std::optional<qint64> historyClearedSeq;
    std::optional<qint64> unreadAfterSeq;
    std::optional<QString> lastMessagePreviewId;
    std::optional<QString> lastMessageSenderRole;
    std::optional<QString> lastMessageSenderDisplayName;
    std::optional<QString> lastMessageSenderId;
    std::optional<bool> muteNotifications;
    std::optional<Request> messageRequest;
    std::optional<QString> peerKind;
    bool pinned = false;
    qint64 unreadCount = 0;

    bool operator==(const Chat&) const;

    QString name() const;
    /// Returns the last message as one line, as shown to the account with the id `reader`.
    QString preview(const QString& reader) const;
    /// Whether the chat belongs in the inbox.
    bool visible() const;
    /// The id of the other member of a direct chat, given the user's own id.
    std::optional<QString> directPeerID(const QString& excluding) const;
    /// Whether this is a direct chat with an agent.
    bool showsVynBadge() const;
    /// The members whose pictures make up the avatar of a group without a picture of its own.
    QStringList avatarMemberIDs() const;

    /// Returns the visible chats: pinned ones first, then those with the newest messages.
    static QList<Chat> ordered(QList<Chat> chats);
};
BOOST_DESCRIBE_STRUCT(Chat::Request, (), (status, recipientId))
BOOST_DESCRIBE_STRUCT(Chat, (),
                      (conversationId, type, title, assistantId, avatarUrl, lastMessagePreview, lastMessageAt,
                       lastMessageId, latestSequenceId, lastMessageSequenceId, viaAgentUserId, memberIds,
                       purpose, historyMembershipId, historyClearedSeq, unreadAfterSeq, lastMessagePreviewId,
                       lastMessageSenderRole, lastMessageSenderDisplayName, lastMessageSenderId,
                       muteNotifications, messageRequest, peerKind, pinned, unreadCount))

struct InboxPage {
    QList<Chat> items;
    bool hasMore = false;
    /// Has to be sent to the service to get the next page.
    std::optional<QString> cursor;
    bool operator==(const InboxPage&) const = default;
};
BOOST_DESCRIBE_STRUCT(InboxPage, (), (items, hasMore, cursor))
