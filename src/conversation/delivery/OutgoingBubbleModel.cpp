#include "OutgoingBubbleModel.h"

#include "ChatDeliveryQueue.h"
#include "ChatDraft.h"
#include "HistorySync.h"
#include "Membership.h"
#include "MessageElements.h"
#include "OutgoingElements.h"
#include "PhotoElements.h"
#include "UserStickers.h"

template <class T, class Value>
void OutgoingBubbleModel::derive(ObservedValue<T>& property, Value value) {
    property.setBinding([this, value]() -> T {
        if (!row.value() || !conversation.value() || !store.value())
            return {};
        const auto send = row->send.value();
        return send ? value(*send) : T();
    });
}

OutgoingBubbleModel::OutgoingBubbleModel() {
    derive(elements, [this](const Outgoing& send) {
        const auto sticker =
            send.stickerId ? conversation->session.get<UserStickers>().url(*send.stickerId) : QString();
        auto elements = outgoingElements(send, sticker);
        arrangePhotos(elements, conversation->session, send.id());
        return elements;
    });
    derive(error, [](const Outgoing& send) { return send.error.value_or(QString()); });
    derive(progress, [this](const Outgoing& send) {
        return isSending(send) ? conversation->outbox.progress.value() : tr("Waiting to send");
    });
    derive(transfer, [this](const Outgoing& send) {
        return isSending(send) ? conversation->outbox.upload.value().get() : nullptr;
    });
    derive(accepted, [](const Outgoing& send) { return send.accepted; });
    derive(blockedByEarlier, [this](const Outgoing& send) {
        return !send.accepted && !send.error && isInterrupted() &&
               !conversation->membership.postingRestriction();
    });

    derive(retryTitle, [this](const Outgoing& send) {
        if (!mayRetry(send))
            return QString();
        return isNext(send) && conversation->outbox.interruptedIDs().size() > 1 ? tr("Retry All")
                                                                                : tr("Retry");
    });
    derive(canRetry, [this](const Outgoing& send) {
        const bool looking = conversation->historySync.initial() ||
                             (conversation->outbox.needsCheck && conversation->historySync.loading);
        return !looking && (send.uploadCancelled == true || isInterrupted());
    });
    derive(offersEdit, [this](const Outgoing& send) {
        return !mayRetry(send) && send.canMoveToComposer() && !conversation->membership.postingRestriction();
    });
    derive(canEdit, [this](const Outgoing&) { return conversation->draft.canEditFailed(); });

    derive(avatarName, [this](const Outgoing&) { return conversation->session.currentProfile().label(); });
    derive(avatarUrl, [this](const Outgoing&) {
        return conversation->session.currentProfile().avatarUrl.value_or(QString());
    });
    derive(sender, [this](const Outgoing&) {
        const auto account = conversation->session.currentProfile();
        return ProfileSubject::of(Person{.id = account.id,
                                         .displayName = account.displayName,
                                         .username = account.username,
                                         .avatarUrl = account.avatarUrl,
                                         .kind = "person"});
    });
    derive(direct, [this](const Outgoing&) { return conversation->isDirect(); });
    derive(widest, [this](const Outgoing&) { return widthLimit(row->paneWidth); });
    derive(summary, [this](const Outgoing& send) {
        const auto state = send.error ? *send.error : accepted ? tr("Delivered") : progress.value();
        return tr("%1: %2. %3").arg(avatarName, send.preview(), state);
    });
}

bool OutgoingBubbleModel::isNext(const Outgoing& send) const {
    const auto* next = conversation->outbox.nextOutgoing();
    return next && next->id() == send.id();
}

/// Returns whether the first pending message has failed, which holds up the others.
bool OutgoingBubbleModel::isInterrupted() const {
    const auto* next = conversation->outbox.nextOutgoing();
    return next && next->error;
}

bool OutgoingBubbleModel::mayRetry(const Outgoing& send) const {
    return (send.retryable || send.uploadCancelled == true) && !conversation->membership.postingRestriction();
}

QString OutgoingBubbleModel::sendID() const {
    const auto send = row->send.value();
    return send ? send->id() : QString();
}

void OutgoingBubbleModel::retry() {
    Q_EMIT answered();
    const auto* const send = conversation->outbox.find(sendID());
    const bool stopped = send && send->uploadCancelled == true;
    const auto* const next = stopped ? send : conversation->outbox.nextOutgoing();
    if (next)
        store->deliveryQueue.retrySend(conversation->shared_from_this(), next->id());
}

void OutgoingBubbleModel::edit() {
    Q_EMIT answered();
    conversation->draft.editFailed(sendID());
}

void OutgoingBubbleModel::remove() {
    Q_EMIT answered();
    store->deliveryQueue.discardSend(conversation->shared_from_this(), sendID());
}

#include "moc_OutgoingBubbleModel.cpp"
