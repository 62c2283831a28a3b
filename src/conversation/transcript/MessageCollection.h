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

/// What one row of the message list shows.
struct RowContent {
    std::optional<SharedMessage> message;
    /// How the message stands to the one above.
    std::optional<MessageTime> time;
    /// A send that no message has confirmed yet.
    std::optional<Outgoing> send;
    /// It stands on the side of what the user writes.
    bool outgoing = false;
    bool startsUnread = false;
    /// The next row goes on with its sender.
    bool continued = false;
    bool highlighted = false;
    /// The place among its attachments of a photo that the media viewer was just closed on; -1 for none.
    int returnedPhoto = -1;
    /// None while no messages are being selected.
    std::optional<bool> selected;

    bool operator==(const RowContent&) const = default;
};

/// Everything that the message list shows at a time.
struct MessageCollection {
    Q_GADGET
    QML_VALUE_TYPE(messageCollection)
public:
    std::vector<TranscriptID> ids;
    std::vector<SharedMessage> messages;
    /// The message before the first.
    std::optional<SharedMessage> preceding;
    /// The sends with a row of their own.
    std::vector<Outgoing> pending;
    QString account;
    QString firstUnread;
    QString highlighted;
    std::optional<ChatMediaItem::ID> returnedPhoto;
    /// None while no messages are being selected.
    std::optional<QSet<QString>> selection;
    TranscriptPosition position;
    /// Opens at its end when no position is asked for.
    bool startsAtEnd = false;
    /// New messages at the end are shown to those who see the end.
    bool followsEnd = true;
    std::shared_ptr<MessageScroll> motion;
    std::shared_ptr<TranscriptMeasurements> heights;

    bool operator==(const MessageCollection&) const = default;

    /// The message of a row, if it shows one.
    const SharedMessage* messageAt(int row) const;
    RowContent content(int row) const;

private:
    const Outgoing* sendAt(int row) const;
    /// How a row stands to the one above; none for what is no message.
    std::optional<MessageTime> timeAt(int row) const;
};
