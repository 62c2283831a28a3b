#pragma once

#include "NoticePost.h"

#include <map>

/// The posts that were read last: a card that comes into view again is there at once, and shows what somebody
/// has read of it meanwhile.
class QuotedPosts : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    /// None before it was read.
    std::optional<NoticePost> known(const QUuid& id) const;
    Task<NoticePost> load(QUuid id);

Q_SIGNALS:
    /// It was read, or couldn't be: `known` tells.
    void asked(const QUuid& id);
    /// The account has it among its saved ones no longer.
    void unsaved(const QUuid& id);

private:
    std::map<QUuid, NoticePost> posts;
};
