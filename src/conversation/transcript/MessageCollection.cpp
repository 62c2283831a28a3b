#include "MessageCollection.h"

#include "Clock.h"

namespace {

bool isOutgoing(const ChatMessage& message, const QString& account) {
    if (const auto call = message.callLine(account))
        return call->outgoing;
    return message.isOwn(account) && !message.recalled() && message.content.contentType != u"tickle" &&
           !message.approvalNotice();
}

/// As the message will stand that the send becomes: then nothing has to move.
MessageTime timeOf(const Outgoing& send, const ChatMessage* previous, const QString& account) {
    ChatMessage message;
    if (previous && previous->isOwn(account))
        message.author = previous->author;
    message.createdAt = Clock::date().toString(Qt::ISODate);
    MessageTime time(message, previous, false);
    // Nobody knows when one was written that has failed.
    time.showTime &= !send.error;
    return time;
}

} // namespace

const SharedMessage* MessageCollection::messageAt(int row) const {
    const auto index = size_t(row) - (!ids.empty() && ids.front() == TranscriptID::older());
    return index < messages.size() ? &messages[index] : nullptr;
}

RowContent MessageCollection::content(int row) const {
    const auto* message = messageAt(row);
    if (!message) {
        const auto& id = ids[size_t(row)];
        const auto send = std::ranges::find(pending, id.id, &Outgoing::id);
        if (!id.isMessage() || send == pending.end())
            return {};
        auto time = timeOf(*send, messages.empty() ? nullptr : &*messages.back(), account);
        if (send != pending.begin()) {
            time.showTime = false;
            time.grouped = true;
        }
        return {.time = time, .send = *send, .outgoing = true};
    }
    const auto& id = (*message)->messageId;
    const auto* previous = message != &messages.front() ? &message[-1] : preceding ? &*preceding : nullptr;
    return {.message = *message,
            .time = MessageTime(**message, previous ? &**previous : nullptr, id == firstUnread),
            .outgoing = isOutgoing(**message, account),
            .startsUnread = id == firstUnread,
            .highlighted = id == highlighted,
            .returnedPhoto = returnedPhoto && returnedPhoto->message == id ? returnedPhoto->index : -1,
            .selected = selection ? std::optional(selection->contains(id)) : std::nullopt};
}

#include "moc_MessageCollection.cpp"
