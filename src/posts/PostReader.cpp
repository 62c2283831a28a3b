#include "PostReader.h"

#include "QuotedPosts.h"

void PostReader::begin() {
    changes.push_back(post.addNotifier([this] { show(); }));
    changes.push_back(seen.addNotifier([this] { show(); }));
    connect(&session().get<QuotedPosts>(), &QuotedPosts::loaded, this, [this](const QUuid& id) {
        if (id == QUuid(post.value()))
            if (const auto read = session().get<QuotedPosts>().known(id)) {
                entry = *read;
                loaded = true;
                failed = false;
            }
    });
    show();
}

/// What was read before stands there while it is read again.
void PostReader::show() {
    if (!seen)
        return;
    const auto read = session().get<QuotedPosts>().known(QUuid(post.value()));
    entry = read.value_or(NoticePost());
    loaded = read.has_value();
    load();
}

void PostReader::load() {
    failed = false;
    loading.reset();
    loading = scope.start(fetch(QUuid(post.value())));
}

Task<> PostReader::fetch(QUuid id) {
    try {
        co_await session().get<QuotedPosts>().load(id);
    } catch (const std::exception&) {
        entry = NoticePost();
        failed = true;
        loaded = false;
    }
}

#include "moc_PostReader.cpp"
