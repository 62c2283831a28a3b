#pragma once

#include <QUuid>
#include <QtQml/qqmlregistration.h>
#include <optional>

struct Notice;

/// What a notice leads to when that is no chat: a person, or a post with one of its comments.
struct NoticeSource {
    Q_GADGET
    QML_VALUE_TYPE(noticeSource)
public:
    enum Kind { profile, post };

    Kind kind = profile;
    /// Of the person or the post.
    QUuid id;
    /// Null for none.
    QUuid comment;

    bool operator==(const NoticeSource&) const = default;

    /// None when it leads to nothing of that kind.
    static std::optional<NoticeSource> of(const Notice& notice);
};
