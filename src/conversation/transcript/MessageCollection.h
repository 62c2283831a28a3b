#pragma once

#include "ChatMediaItem.h"
#include "History.h"
#include "MessageScroll.h"
#include "MessageTime.h"
#include "Outgoing.h"
#include "TranscriptID.h"
#include "TranscriptMeasurements.h"
#include "TranscriptPosition.h"

#include <QObject>
#include <QSet>
#include <QtQml/qqmlregistration.h>

/// The content of a row in the message list.
struct RowContent {
    std::optional<SharedMessage> message;
    /// Whether the row shows a time and a sender, which depends on the message above it.
    std::optional<MessageTime> time;
    /// An outgoing message that the service hasn't confirmed yet.
    std::optional<Outgoing> send;
    /// The row is on the side of the user's own messages.
    bool outgoing = false;
    bool startsUnread = false;
    /// The next row is grouped with this one, because it has the same sender.
    bool continued = false;
    bool highlighted = false;
    /// The index of the attachment that the media viewer was showing when it closed, or -1. Set for a moment.
    int returnedPhoto = -1;
    /// Absent unless messages are being selected.
    std::optional<bool> selected;

    bool operator==(const RowContent&) const = default;
};

/// The input of the message list: what it shows, and where it scrolls to.
struct MessageCollection {
    Q_GADGET
    QML_VALUE_TYPE(messageCollection)
public:
    std::vector<TranscriptID> ids;
    std::vector<SharedMessage> messages;
    /// The message before the first one in `messages`.
    std::optional<SharedMessage> preceding;
    /// Outgoing messages that the service hasn't confirmed yet.
    std::vector<Outgoing> pending;
    QString account;
    QString firstUnread;
    QString highlighted;
    std::optional<ChatMediaItem::ID> returnedPhoto;
    /// Absent unless messages are being selected.
    std::optional<QSet<QString>> selection;
    TranscriptPosition position;
    /// If `position` has no target, the list opens at its end.
    bool startsAtEnd = false;
    /// The list scrolls to new messages if its end is in view.
    bool followsEnd = true;
    std::shared_ptr<MessageScroll> motion;
    std::shared_ptr<TranscriptMeasurements> heights;

    bool operator==(const MessageCollection&) const = default;

    /// The message of a row, if it shows one.
    const SharedMessage* messageAt(int row) const;
    RowContent content(int row) const;

private:
    const Outgoing* sendAt(int row) const;
    /// See `RowContent::time`. Returns nothing for rows without a message.
    std::optional<MessageTime> timeAt(int row) const;
};
