#pragma once

#include "ChatStore.h"
#include "ChatTransfer.h"
#include "Outbox.h"
#include "ProfileSubject.h"
#include "TranscriptRow.h"

/// A queued send, as its row shows it until the history does: what it says, and what keeps it.
class OutgoingBubbleModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(TranscriptRow*, row)
    OBSERVED(Conversation*, room)
    OBSERVED(ChatStore*, store)

    /// For `MessageContent`.
    DERIVED(QVariantList, elements)
    /// Why it has not arrived; empty while it may.
    DERIVED(QString, error)
    /// What happens to it now.
    DERIVED(QString, progress)
    /// Of the file that is on its way; null for none.
    DERIVED(ChatTransfer*, transfer)
    /// The service has it.
    DERIVED(bool, accepted)
    /// It waits for one before it that has failed, and so for the person.
    DERIVED(bool, heldUp)

    /// Empty when a new attempt has no use.
    DERIVED(QString, retryTitle)
    DERIVED(bool, canRetry)
    /// It can go back to the composer, once that is empty.
    DERIVED(bool, offersEdit)
    DERIVED(bool, canEdit)

    DERIVED(QString, avatarName)
    DERIVED(QString, avatarUrl)
    /// The user, for their card.
    DERIVED(ProfileSubject, sender)
    DERIVED(bool, direct)
    DERIVED(int, widest)
    /// The whole row in words.
    DERIVED(QString, summary)

public:
    OutgoingBubbleModel();

    /// With what waits before it, so that the order stays.
    Q_INVOKABLE void retry();
    Q_INVOKABLE void edit();
    Q_INVOKABLE void remove();

Q_SIGNALS:
    /// The user decides what becomes of the failed send.
    void answered();

private:
    /// The property's value follows the send that the row shows.
    template <class T, class Value>
    void derive(ObservedValue<T>& property, Value value);
    QString sendID() const;
    bool isSending(const Outgoing& send) const { return room->outbox.sendingID == send.id(); }
    bool isNext(const Outgoing& send) const;
    bool mayRetry(const Outgoing& send) const;
    bool isInterrupted() const;
};
