#include "FocusedCommentModel.h"

#include "NetworkError.h"

void FocusedCommentModel::load() {
    if (const auto known = entry.value().comment(QUuid(target.value())))
        return show(*known);
    failed = false;
    loading.reset();
    loading = scope.start(fetch());
}

Task<> FocusedCommentModel::fetch() {
    const QUuid id(target.value());
    try {
        const auto post = co_await NoticePost::load(store->session, id);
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
    found = true;
}

#include "moc_FocusedCommentModel.cpp"
