#pragma once

#include "MessageCollection.h"
#include "Observed.h"

/// The data for a delegate of the message list. Delegates are reused for other rows, so they should take
/// everything from here, and reset their own state when the message changes.
class TranscriptRow : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The message list makes it.")

    /// The id of the message; empty for other rows.
    DERIVED(QString, messageId)
    /// The width of the list, which limits the width of bubbles.
    DERIVED(int, paneWidth)
    /// When the message was sent; invalid when unknown.
    DERIVED(QDateTime, date)
    /// The time is shown above the row.
    DERIVED(bool, showsTime)
    /// The message follows others of the same sender, so it shows no name or avatar.
    DERIVED(bool, grouped)
    /// The next row is grouped with this one.
    DERIVED(bool, continued)
    DERIVED(bool, startsUnread)
    DERIVED(bool, outgoing)
    DERIVED(bool, highlighted)
    /// The index of the attachment that the media viewer was showing when it closed, or -1. Set for a moment.
    DERIVED(int, returnedPhoto)
    /// Messages are being selected.
    DERIVED(bool, selecting)
    /// This message can be selected.
    DERIVED(bool, selectable)
    DERIVED(bool, selected)
    /// The row is in view or near it. `visible` is no replacement, because a row with the focus is always
    /// visible.
    DERIVED(bool, nearView)
    /// The visible part of the list, relative to the delegate.
    DERIVED(int, viewTop)
    DERIVED(int, viewBottom)

public:
    QProperty<std::optional<SharedMessage>> message;
    QProperty<std::optional<Outgoing>> send;

    void show(const RowContent& content, int paneWidth);
};
