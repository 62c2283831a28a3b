#include "HiddenChats.h"

#include "APIRequest.h"
#include "ChatMessage.h"
#include "Clock.h"
#include "Dates.h"
#include "KeyValueStore.h"
#include "LostReply.h"

namespace {

std::optional<QDateTime> lastChange(const Chat& row) {
    return row.lastMessageAt ? dateFromIso(*row.lastMessageAt) : std::nullopt;
}

QString hidingKey(const QString& account) {
    return "hiddenChats." + account;
}

} // namespace

HiddenChats::HiddenChats(Session session)
    : session(std::move(session))
    , key(hidingKey(this->session.account.id)) {
    if (auto stored = KeyValueStore::standard().value<std::map<QString, Marker>>(key))
        markers = std::move(*stored);
}

void HiddenChats::save(std::map<QString, Marker> changed) {
    markers = std::move(changed);
    KeyValueStore::standard().setValue(key, markers.value());
}

void HiddenChats::hide(const Chat& chat) {
    if (!session.token() || !chat.visible())
        return;
    cancel(chat.conversationId);
    auto changed = markers.value();
    changed[chat.conversationId] = {.message = chat.lastMessageId,
                                    .date = lastChange(chat).value_or(Clock::date()),
                                    .sequence = chat.latestSequenceId};
    save(std::move(changed));
    undo = chat.conversationId;
}

void HiddenChats::show(const QString& chat) {
    auto changed = markers.value();
    if (!session.token() || !changed.erase(chat))
        return;
    cancel(chat);
    if (undo.value() == chat)
        undo = QString();
    save(std::move(changed));
}

void HiddenChats::refresh(const QList<Chat>& rows) {
    if (!session.token())
        return;
    for (const auto& row : rows) {
        const auto found = markers.value().find(row.conversationId);
        if (found == markers.value().end())
            continue;
        const auto marker = found->second;
        switch (compareWithMarker(marker, row)) {
        case Change::none:
            cancel(row.conversationId);
            break;
        case Change::some:
            show(row.conversationId);
            break;
        case Change::unknown:
            lookUp(marker, row);
        }
    }
}

/// Returns `unknown` if only the last message can tell: the chat has changed, but perhaps only by a line that
/// needs no attention.
HiddenChats::Change HiddenChats::compareWithMarker(const Marker& marker, const Chat& row) {
    if (!row.lastMessageId || row.lastMessageId == marker.message)
        return Change::none;
    if (!marker.sequence || !row.latestSequenceId) {
        const auto date = lastChange(row);
        return date && *date > marker.date ? Change::some : Change::none;
    }
    if (*row.latestSequenceId <= *marker.sequence)
        return Change::none;
    if (!row.lastMessageSequenceId)
        return Change::unknown;
    return *row.lastMessageSequenceId > *marker.sequence ? Change::some : Change::none;
}

void HiddenChats::lookUp(const Marker& marker, const Chat& row) {
    auto& lookup = lookups[row.conversationId];
    lookup.message = *row.lastMessageId;
    if (!lookup.task.isRunning())
        lookup.task = scope.start(lookUp(row.conversationId, *marker.sequence));
}

Task<> HiddenChats::lookUp(QString chat, qint64 after) {
    auto delay = 1s;
    QString checked;
    while (session.token() && checked != lookups[chat].message) {
        const auto message = lookups[chat].message;
        bool failed = false;
        try {
            const auto fetched = co_await session.read<ChatMessage>(
                APIRequest("/messages/" + pathSegment(message), HTTPMethod::get));
            if (fetched.messageId == message && fetched.conversationId == chat && reveals(fetched, after)) {
                show(chat);
                co_return;
            }
        } catch (const std::exception& error) {
            failed = isOutage(error);
        }
        checkCancelled();
        if (failed) {
            co_await sleepFor(delay);
            delay = std::min(delay * 2, 30s);
        } else {
            checked = message;
        }
    }
    lookups.erase(chat);
}

bool HiddenChats::reveals(const ChatMessage& message, qint64 after) {
    if (!message.visible() || message.recalled() || message.sequenceId <= after)
        return false;
    const auto& content = message.content;
    if (content.contentType != u"activity")
        return true;
    return content.eventType == u"agent_message_failed" || content.eventType == u"agent_mail_received" ||
           (content.eventType == u"agent_unavailable" && content.data &&
            content.data->attention == u"sender");
}

void HiddenChats::cancel(const QString& chat) {
    if (const auto running = lookups.extract(chat))
        running.mapped().task.cancel();
}
