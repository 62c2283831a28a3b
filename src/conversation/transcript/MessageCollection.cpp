#include "MessageCollection.h"

#include "Clock.h"

namespace {

bool isOutgoing(const ChatMessage& message, const QString& account) {
    if (const auto call = message.callLine(account))
        return call->outgoing;
    return message.isOwn(account) && !message.recalled() && message.content.contentType != u"tickle" &&
           !message.approvalNotice();
}

/// Predicts the result for the sent message, so that no row moves when the service confirms it.
MessageTime timeOf(const Outgoing& send, const ChatMessage* previous, const QString& account) {
    ChatMessage message;
    if (previous && previous->isOwn(account))
        message.author = previous->author;
    message.createdAt = Clock::date().toString(Qt::ISODate);
    MessageTime time(message, previous, false);
    // It is unknown when a failed message was written.
    time.showTime &= !send.error;
    return time;
}

} // namespace

const SharedMessage* MessageCollection::messageAt(int row) const {
    const auto index = size_t(row) - (!ids.empty() && ids.front() == TranscriptID::older());
    return index < messages.size() ? &messages[index] : nullptr;
}

const Outgoing* MessageCollection::sendAt(int row) const {
    const auto& id = ids[size_t(row)];
    const auto send = std::ranges::find(pending, id.id, &Outgoing::id);
    return id.isMessage() && send != pending.end() ? &*send : nullptr;
}

std::optional<MessageTime> MessageCollection::timeAt(int row) const {
    if (const auto* message = messageAt(row)) {
        const auto* previous = message != &messages.front() ? &message[-1]
                               : preceding                  ? &*preceding
                                                            : nullptr;
        return MessageTime(**message, previous ? &**previous : nullptr, (*message)->messageId == firstUnread);
    }
    const auto* send = sendAt(row);
    if (!send)
        return {};
    auto time = timeOf(*send, messages.empty() ? nullptr : &*messages.back(), account);
    if (send != &pending.front()) {
        time.showTime = false;
        time.grouped = true;
    }
    return time;
}

RowContent MessageCollection::content(int row) const {
    const auto* message = messageAt(row);
    if (!message) {
        const auto* send = sendAt(row);
        return send ? RowContent{.time = timeAt(row), .send = *send, .outgoing = true} : RowContent();
    }
    const auto& id = (*message)->messageId;
    const auto next = size_t(row) + 1 < ids.size() ? timeAt(row + 1) : std::nullopt;
    return {.message = *message,
            .time = timeAt(row),
            .outgoing = isOutgoing(**message, account),
            .startsUnread = id == firstUnread,
            .continued = next && next->grouped,
            .highlighted = id == highlighted,
            .returnedPhoto = returnedPhoto && returnedPhoto->message == id ? returnedPhoto->index : -1,
            .selected = selection ? std::optional(selection->contains(id)) : std::nullopt};
}

#include "moc_MessageCollection.cpp"
