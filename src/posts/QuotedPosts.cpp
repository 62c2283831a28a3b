#include "QuotedPosts.h"

#include "NetworkError.h"

std::optional<NoticePost> QuotedPosts::known(const QUuid& id) const {
    const auto post = posts.find(id);
    return post == posts.end() ? std::nullopt : std::optional(post->second);
}

Task<NoticePost> QuotedPosts::load(QUuid id) {
    constexpr size_t maxKept = 50;
    NoticePost post;
    try {
        post = co_await NoticePost::load(session, id);
    } catch (const std::exception& failure) {
        // The post was withdrawn. After other errors, such as an outage, the cached post can still be shown.
        if (NetworkError::is(failure, NetworkError::Kind::unavailable))
            posts.erase(id);
        Q_EMIT loadFinished(id);
        throw;
    }
    if (posts.size() >= maxKept)
        posts.clear();
    posts.insert_or_assign(id, post);
    Q_EMIT loadFinished(id);
    co_return post;
}

#include "moc_QuotedPosts.cpp"
