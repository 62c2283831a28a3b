#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>
#include <boost/describe.hpp>
#include <optional>
#include <vector>

/// One conversation as the inbox lists it.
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
    /// What was said last, in one line for this reader.
    QString preview(const QString& reader) const;
    /// Whether the chat belongs in the inbox.
    bool visible() const;
    /// The other member of a direct chat.
    std::optional<QString> directPeerID(const QString& excluding) const;
    /// Whether that is an agent.
    bool showsVynBadge() const;
    /// The members whose pictures stand for a group without one of its own, four at the most.
    QStringList avatarMemberIDs() const;

    /// The visible ones, pinned first, then the newest.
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
    /// From where the next page is asked for.
    std::optional<QString> cursor;
    bool operator==(const InboxPage&) const = default;
};
BOOST_DESCRIBE_STRUCT(InboxPage, (), (items, hasMore, cursor))
