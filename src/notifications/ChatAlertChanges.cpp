#include "ChatAlertChanges.h"

#include "Dates.h"

#include <QHash>

namespace {

const QString recalled = "chats_preview_recalled";

bool isMuted(const Chat& chat) {
    return chat.muteNotifications.value_or(false);
}

/// Compares the times of the last messages. A chat without a time counts as the oldest.
bool isOlder(const Chat& chat, const Chat& other) {
    const auto time = [](const Chat& row) { return dateFromIso(row.lastMessageAt.value_or(QString())); };
    return time(chat) < time(other);
}

} // namespace

bool ChatAlertChanges::needsAlert(const Chat& chat, const Chat* previous, const Reader& reader) {
    if (!chat.visible() || chat.unreadCount < 1 || isMuted(chat) || chat.conversationId == reader.viewing)
        return false;
    if (!chat.lastMessageId || !chat.lastMessageSenderId || chat.lastMessageSenderId == reader.account)
        return false;
    if (chat.lastMessageSenderRole == u"system" || chat.lastMessageSenderRole == u"tool")
        return false;
    if (chat.lastMessagePreviewId == recalled || chat.lastMessagePreviewId == u"tickle")
        return false;
    return !previous || (chat.lastMessageId != previous->lastMessageId && !isOlder(chat, *previous));
}

ChatAlertChanges::ChatAlertChanges(const QList<Chat>& rows, const Inbox::Loaded& change,
                                   const Reader& reader) {
    QHash<QString, const Chat*> left;
    left.reserve(change.previous.size());
    for (const auto& chat : change.previous)
        left.insert(chat.conversationId, &chat);
    // A chat that wasn't loaded before is compared with the oldest loaded one. If its message is older still,
    // the chat has only moved up in the inbox.
    const auto* const oldest = change.previous.isEmpty() ? nullptr : &change.previous.back();
    for (const auto& chat : rows) {
        const auto* const previous = left.take(chat.conversationId);
        const bool isNews = chat.unreadCount != 0 && !isMuted(chat) && chat.visible() &&
                            chat.lastMessagePreviewId != recalled;
        if (!isNews) {
            if (!change.initial && (!previous || (previous->unreadCount != 0 && !isMuted(*previous))))
                clear.append(chat.conversationId);
            continue;
        }
        if (previous && chat.lastMessageId != previous->lastMessageId &&
            (change.initial || !chat.lastMessageId || isOlder(chat, *previous)))
            clear.append(chat.conversationId);
        if (!change.initial && (previous || !change.paging) &&
            needsAlert(chat, previous ? previous : oldest, reader))
            announce.push_back(chat);
    }
    if (change.complete)
        clear += left.keys();
}
