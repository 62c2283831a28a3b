#include "ChatRowModel.h"

#include "FaceCodes.h"

#include "ChatDraft.h"
#include "Dates.h"
#include "Inbox.h"
#include "Membership.h"
#include "MessageTime.h"
#include "UnsentChats.h"

ChatRowModel::ChatRowModel() {
    chatId.setBinding([this] { return id(); });
    name.setBinding([this] { return chat.value().name(); });
    time.setBinding([this] { return timeText(); });
    active.setBinding([this] {
        const auto* const open = store() ? store()->active.value() : nullptr;
        return open && open->id() == id();
    });
    pinned.setBinding([this] { return chat.value().pinned; });
    muted.setBinding([this] { return chat.value().muteNotifications.value_or(false); });
    group.setBinding([this] { return chat.value().type == u"group"; });
    agent.setBinding([this] { return chat.value().showsVynBadge(); });
    peer.setBinding([this] {
        return store() ? chat.value().directPeerID(store()->session.account.id).value_or(QString())
                       : QString();
    });

    written.setBinding([this] { return draftText(); });
    draft.setBinding([this] { return written.value().has_value(); });
    text.setBinding([this] {
        auto line = written.value();
        if (!line && failedSend)
            line = UnsentChats::failedPreview(*store(), id());
        if (line)
            line = FaceCodes::shown(*line);
        else if (store())
            line = chat.value().preview(store()->session.account.id);
        return line.value_or(QString()).simplified();
    });
    typing.setBinding([this] { return inbox.value() && inbox->typing.contains(id()); });
    failedSend.setBinding([this] { return store() && UnsentChats::hasFailedSend(*store(), id()); });
    takesFiles.setBinding([this] {
        const auto conversation = store() ? store()->retainedConversation(id()) : nullptr;
        return store() && !(conversation && conversation->membership.postingRestriction());
    });

    unreadCount.setBinding([this] { return int(chat.value().unreadCount); });
    markedUnread.setBinding([this] { return store() && store()->inbox.marks.contains(id()); });
    unread.setBinding([this] { return markedUnread || unreadCount > 0; });
    summary.setBinding([this] { return summaryText(); });
}

/// Returns nothing for the open chat, which shows the draft itself.
std::optional<QString> ChatRowModel::draftText() const {
    if (!store() || active)
        return std::nullopt;
    if (const auto conversation = store()->retainedConversation(id()))
        return conversation->draft.saved().preview();
    return UnsentChats::draftPreview(store()->session.account.id, id());
}

QString ChatRowModel::timeText() const {
    const auto date = dateFromIso(chat.value().lastMessageAt.value_or(QString()));
    return date ? MessageTime::inboxLabel(*date) : QString();
}

QString ChatRowModel::summaryText() const {
    QStringList parts{name};
    const auto add = [&](bool applies, const QString& part) {
        if (applies && !part.isEmpty())
            parts.append(part);
    };
    add(failedSend, tr("Unsent message"));
    add(group, tr("Group"));
    add(typing, tr("typing…"));
    add(draft && !typing, tr("Draft"));
    add(!typing, FaceCodes::plain(text));
    add(muted, tr("Muted"));
    add(unreadCount > 0, tr("%n unread", nullptr, unreadCount));
    add(markedUnread && unreadCount == 0, tr("Marked unread"));
    add(true, time);
    return parts.join(QStringLiteral(", "));
}

#include "moc_ChatRowModel.cpp"
