#include "NoticeSource.h"

#include "Notice.h"

namespace {

/// Returns null unless the text is an id in its usual form.
QUuid idOf(const std::optional<QString>& text) {
    const auto id = QUuid::fromString(text.value_or(QString()));
    const bool isUsual = text && id.toString(QUuid::WithoutBraces).compare(*text, Qt::CaseInsensitive) == 0;
    return isUsual ? id : QUuid();
}

template <class... Words>
bool isOneOf(const QString& text, const Words&... words) {
    return ((text == words) || ...);
}

} // namespace

std::optional<NoticeSource> NoticeSource::of(const Notice& notice) {
    if (notice.source != u"interaction" || !notice.interaction)
        return std::nullopt;
    const auto& deed = *notice.interaction;
    NoticeSource source;
    if (isOneOf(deed.interactionType, u"friend_request", u"friend_accept", u"referral_joined")) {
        source = {.kind = profile, .id = idOf(deed.fromUser.id)};
    } else if (isOneOf(deed.interactionType, u"post_like", u"post_bookmark", u"post_comment",
                       u"comment_reply", u"mention")) {
        const auto comment = deed.commentId ? deed.commentId : notice.value("comment_id");
        source = {.kind = post, .id = idOf(deed.referenceId), .comment = idOf(comment)};
    }
    return source.id.isNull() ? std::nullopt : std::optional(source);
}

#include "moc_NoticeSource.cpp"
