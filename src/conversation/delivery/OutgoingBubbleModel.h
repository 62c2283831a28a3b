#pragma once

#include "ChatStore.h"
#include "ChatTransfer.h"
#include "Outbox.h"
#include "ProfileSubject.h"
#include "TranscriptRow.h"

/// The content and the status of a queued message, until the sent message replaces it.
class OutgoingBubbleModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(TranscriptRow*, row)
    OBSERVED(Conversation*, conversation)
    OBSERVED(ChatStore*, store)

    /// The content for `MessageContent`.
    DERIVED(QVariantList, elements)
    /// Why the message hasn't been sent, or empty.
    DERIVED(QString, error)
    /// What is currently happening to the message.
    DERIVED(QString, progress)
    /// The upload of the message's file, or null.
    DERIVED(ChatTransfer*, transfer)
    /// The service has received the message.
    DERIVED(bool, accepted)
    /// The message waits because an earlier one has failed, so the user has to decide.
    DERIVED(bool, blockedByEarlier)

    /// Empty if it is pointless to retry.
    DERIVED(QString, retryTitle)
    DERIVED(bool, canRetry)
    /// The message can be moved back to the composer, once that is empty.
    DERIVED(bool, offersEdit)
    DERIVED(bool, canEdit)

    DERIVED(QString, avatarName)
    DERIVED(QString, avatarUrl)
    /// The user, for their profile card.
    DERIVED(ProfileSubject, sender)
    DERIVED(bool, direct)
    DERIVED(int, widest)
    /// The whole row for screen readers.
    DERIVED(QString, summary)

public:
    OutgoingBubbleModel();

    /// Also sends the messages before this one, to keep their order.
    Q_INVOKABLE void retry();
    Q_INVOKABLE void edit();
    Q_INVOKABLE void remove();

Q_SIGNALS:
    /// Emitted when the user has decided what to do with the failed message.
    void answered();

private:
    /// Binds the property to a value that depends on the row's message.
    template <class T, class Value>
    void derive(ObservedValue<T>& property, Value value);
    QString sendID() const;
    bool isSending(const Outgoing& send) const { return conversation->outbox.sendingID == send.id(); }
    bool isNext(const Outgoing& send) const;
    bool mayRetry(const Outgoing& send) const;
    bool isInterrupted() const;
};
