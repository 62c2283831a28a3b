#include "PostReader.h"

#include "QuotedPosts.h"

void PostReader::begin() {
    post.onChange(this, &PostReader::show);
    seen.onChange(this, &PostReader::show);
    // The post may also be loaded by another view. If it was withdrawn, it disappears from all views.
    connect(&session().get<QuotedPosts>(), &QuotedPosts::loadFinished, this, [this](const QUuid& id) {
        if (id != QUuid(post.value()))
            return;
        showKnown();
        failed = !loaded;
    });
    show();
}

/// Shows the cached post while it is being loaded again.
void PostReader::show() {
    if (!seen)
        return;
    showKnown();
    load();
}

void PostReader::showKnown() {
    const auto read = session().get<QuotedPosts>().known(QUuid(post.value()));
    entry = read.value_or(NoticePost());
    loaded = read.has_value();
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
    }
}

#include "moc_PostReader.cpp"
