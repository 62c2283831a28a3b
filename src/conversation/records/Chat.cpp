#include "Chat.h"

#include "ServiceText.h"
#include "ShownName.h"

#include <QCoreApplication>
#include <algorithm>

bool Chat::operator==(const Chat&) const = default;

QString Chat::name() const {
    const auto shown = shownName(title);
    return shown.isEmpty() ? QCoreApplication::translate("Chat", "Conversation") : shown;
}

bool Chat::visible() const {
    return (type == u"direct" || type == u"group") && !viaAgentUserId && purpose != u"task";
}

std::optional<QString> Chat::directPeerID(const QString& excluding) const {
    if (!visible() || type != u"direct" || !memberIds)
        return std::nullopt;
    auto others = *memberIds;
    others.removeAll(excluding);
    return others.size() == 1 ? std::optional(others.first()) : std::nullopt;
}

bool Chat::showsVynBadge() const {
    return type != u"group" && (assistantId || peerKind == u"agent" || peerKind == u"ai_resident");
}

QStringList Chat::avatarMemberIDs() const {
    constexpr qsizetype maximum = 4;
    if (type != u"group" || !avatarUrl.value_or(QString()).trimmed().isEmpty())
        return {};
    auto ids = memberIds.value_or(QStringList());
    ids.removeAll(QString());
    ids.removeDuplicates();
    return ids.mid(0, maximum);
}

QList<Chat> Chat::ordered(QList<Chat> chats) {
    erase_if(chats, [](const Chat& chat) { return !chat.visible(); });
    const auto isBefore = [](const Chat& one, const Chat& other) {
        if (one.pinned != other.pinned)
            return one.pinned;
        return textBefore(other.lastMessageAt.value_or(QString()), one.lastMessageAt.value_or(QString()));
    };
    // The service usually sends them in this order, so check that first: sorting moves these large records
    // often.
    if (!std::ranges::is_sorted(std::as_const(chats), isBefore))
        std::ranges::stable_sort(chats, isBefore);
    return chats;
}

#include "moc_Chat.cpp"
