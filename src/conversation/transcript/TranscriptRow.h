#pragma once

#include "MessageCollection.h"
#include "Observed.h"

/// What a delegate of the message list shows. A delegate serves one row after the other: whatever it shows
/// comes from here, and what it keeps of its own has to go when `message` changes.
class TranscriptRow : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The message list makes it.")

    /// Of the message; empty for other rows.
    DERIVED(QString, messageId)
    /// The list's width, by which bubbles are measured.
    DERIVED(int, paneWidth)
    /// When the message was sent; invalid when unknown.
    DERIVED(QDateTime, date)
    /// The time stands above the row.
    DERIVED(bool, showsTime)
    /// The row goes on with the sender of the one above.
    DERIVED(bool, grouped)
    /// The next row does so with this one's.
    DERIVED(bool, continued)
    DERIVED(bool, startsUnread)
    DERIVED(bool, outgoing)
    DERIVED(bool, highlighted)
    /// The place among the message's attachments of a photo that the media viewer was just closed on; -1 for
    /// none.
    DERIVED(int, returnedPhoto)
    /// Messages are being selected.
    DERIVED(bool, selecting)
    /// This one can be.
    DERIVED(bool, selectable)
    DERIVED(bool, selected)
    /// A row that has the keyboard stays visible when it is scrolled away, but not in sight.
    DERIVED(bool, inSight)

public:
    QProperty<std::optional<SharedMessage>> message;
    QProperty<std::optional<Outgoing>> send;

    void show(const RowContent& content, int paneWidth);
};
