#include "ChatReport.h"

#include "Chat.h"
#include "ChatDetails.h"
#include "NetworkError.h"

std::optional<ChatReport> ChatReport::about(const Chat& chat, const ChatDetails& details,
                                            const QString& account) {
    if (details.id != chat.conversationId || !details.member(account))
        return std::nullopt;
    if (chat.type == u"group")
        return ChatReport{.target = chat.conversationId, .isGroup = true, .name = chat.name()};
    const ChatDetails::Member* other = nullptr;
    for (const auto& member : *details.members) {
        if (member.userId == account)
            continue;
        if (other)
            return std::nullopt;
        other = &member;
    }
    if (!other || chat.type != u"direct")
        return std::nullopt;
    return ChatReport{.target = other->userId, .name = other->user ? other->user->name() : chat.name()};
}

APIRequest ChatReport::request(const QString& reason, const QString& detail) const {
    if (reason.isEmpty() || isTooLong(detail))
        throw NetworkError(NetworkError::Kind::invalidResponse);
    QJsonObject body{
        {"target_type", isGroup ? "conversation" : "user"}, {"target_id", target}, {"reason", reason}};
    if (!detail.isEmpty())
        body.insert("detail", detail);
    return APIRequest("/reports", HTTPMethod::post).json(body);
}

#include "moc_ChatReport.cpp"
