#pragma once

#include "NoticePost.h"

#include <map>

/// A cache of loaded posts, so that their cards appear immediately, and all views show the latest version.
class QuotedPosts : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    /// Returns the cached post, if there is one.
    std::optional<NoticePost> known(const QUuid& id) const;
    Task<NoticePost> load(QUuid id);

Q_SIGNALS:
    /// Emitted after the post was loaded, or couldn't be. `known` returns the result.
    void loadFinished(const QUuid& id);
    /// Emitted after the post was removed from the account's saved posts.
    void saveRemoved(const QUuid& id);

private:
    std::map<QUuid, NoticePost> posts;
};
