#include "FocusedCommentModel.h"

#include "APIRequest.h"
#include "NetworkError.h"

void FocusedCommentModel::load() {
    if (const auto known = entry.value().comment(QUuid(target.value())))
        return show(*known);
    failed = false;
    loading.reset();
    loading = scope.start(fetch());
}

Task<> FocusedCommentModel::fetch() {
    const auto session = store->session;
    const QUuid id(target.value());
    try {
        const auto post = co_await session.read<NoticePost>(
            APIRequest("/posts/" + id.toString(QUuid::WithoutBraces), HTTPMethod::get));
        show(post.asComment(id));
    } catch (const std::exception& failure) {
        if (NetworkError::is(failure, NetworkError::Kind::unavailable))
            unavailable = true;
        else
            failed = true;
    }
}

void FocusedCommentModel::show(const NoticePost::Comment& comment) {
    author = comment.author.name();
    text = comment.content;
}

#include "moc_FocusedCommentModel.cpp"
