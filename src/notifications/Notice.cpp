#include "Notice.h"

#include "Translated.h"

namespace {

struct NoticeText {
    const char* type;
    const char* text;
};

constexpr NoticeText noticeTexts[] = {
    {"friend_accept", QT_TRANSLATE_NOOP("Vyn", "Accepted your contact request")},
    {"referral_joined", QT_TRANSLATE_NOOP("Vyn", "Joined Vyn OS")},
    {"post_like", QT_TRANSLATE_NOOP("Vyn", "Liked your post")},
    {"post_comment", QT_TRANSLATE_NOOP("Vyn", "Commented on your post")},
    {"comment_reply", QT_TRANSLATE_NOOP("Vyn", "Replied to your comment")},
    {"post_bookmark", QT_TRANSLATE_NOOP("Vyn", "Saved your post")},
    {"mention", QT_TRANSLATE_NOOP("Vyn", "Mentioned you")},
};

} // namespace

std::optional<QString> Notice::value(const QString& key) const {
    if (!data)
        return std::nullopt;
    const auto found = data->find(key);
    return found == data->end() ? std::nullopt : std::optional(found->second);
}

std::optional<QString> Notice::messageId() const {
    return source == u"activity" ? sourceId : value("message_id");
}

QString Notice::heading() const {
    if (!interaction)
        return title;
    const auto& actor = interaction->fromUser;
    if (actor.displayName && !actor.displayName->isEmpty())
        return *actor.displayName;
    return actor.username.value_or(translated(QT_TRANSLATE_NOOP("Vyn", "Activity")));
}

QString Notice::detail() const {
    if (!interaction)
        return body;
    if (interaction->interactionType == u"post_like" && interaction->commentId)
        return translated(QT_TRANSLATE_NOOP("Vyn", "Liked your comment"));
    for (const auto& noticeText : noticeTexts)
        if (interaction->interactionType == QLatin1StringView(noticeText.type))
            return translated(noticeText.text);
    return translated(QT_TRANSLATE_NOOP("Vyn", "Activity"));
}

QString Notice::symbol() const {
    if (interaction)
        return "person.2";
    const auto type = value("type");
    if (type == u"agent_ask")
        return "questionmark.bubble";
    if (type == u"reply_failure")
        return "exclamationmark.bubble";
    return source == u"activity" ? "checklist" : "bell";
}
