#pragma once

#include <QObject>
#include <QUuid>
#include <QtQml/qqmlregistration.h>
#include <optional>

struct Notice;

/// The person or post that a notice is about. Notices about chats have none.
struct NoticeSource {
    Q_GADGET
    QML_VALUE_TYPE(noticeSource)
public:
    enum Kind { profile, post };

    Kind kind = profile;
    /// The id of the person or post.
    QUuid id;
    /// The id of the comment, or null.
    QUuid comment;

    bool operator==(const NoticeSource&) const = default;

    /// Returns nothing if the notice isn't about a person or a post.
    static std::optional<NoticeSource> of(const Notice& notice);
};
