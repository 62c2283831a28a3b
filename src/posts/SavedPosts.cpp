#include "SavedPosts.h"

#include "APIRequest.h"
#include "NetworkError.h"
#include "QuotedPosts.h"

#include <QSet>
#include <algorithm>

namespace {

struct SavedPostPage {
    std::vector<NoticePost> entries;
    bool hasMore;
    std::optional<QString> cursor;
};
BOOST_DESCRIBE_STRUCT(SavedPostPage, (), (entries, hasMore, cursor))

QString idOf(const NoticePost& post) {
    return post.post.id.toString(QUuid::WithoutBraces);
}

} // namespace

void SavedPosts::begin() {
    query.onChange(this, &SavedPosts::update);
    selected.onChange(this, &SavedPosts::update);
    connect(&store->session.get<QuotedPosts>(), &QuotedPosts::saveRemoved, this, &SavedPosts::forget);
    load();
}

void SavedPosts::load() {
    loading = true;
    page.reset();
    page = scope.start(fetch());
}

Task<> SavedPosts::fetch() {
    try {
        Parameters parameters{{"limit", "20"}};
        if (cursor)
            parameters["cursor"] = *cursor;
        auto answer = co_await store->session.read<SavedPostPage>(
            APIRequest("/feed/bookmarks", HTTPMethod::get, std::move(parameters)));
        // Otherwise, the same page would be loaded forever.
        if (answer.hasMore && (answer.cursor.value_or(QString()).isEmpty() || answer.cursor == cursor))
            throw NetworkError(NetworkError::Kind::invalidResponse);
        QSet<QUuid> known;
        for (const auto& post : posts)
            known.insert(post.post.id);
        for (auto& entry : answer.entries)
            if (!known.contains(entry.post.id)) {
                known.insert(entry.post.id);
                posts.push_back(std::move(entry));
            }
        cursor = answer.hasMore ? answer.cursor : std::nullopt;
        failed = false;
    } catch (const std::exception&) {
        failed = true;
    }
    loading = false;
    update();
}

void SavedPosts::update() {
    const auto fits = [words = query.value()](const Row& row) {
        return words.isEmpty() || row.author.contains(words, Qt::CaseInsensitive) ||
               row.summary.contains(words, Qt::CaseInsensitive);
    };
    std::vector<Row> found;
    for (const auto& post : posts)
        if (Row row{idOf(post), post.author(), post.summary()}; fits(row))
            found.push_back(std::move(row));
    rows.set(std::move(found));
    more = cursor.has_value();
    empty = posts.empty() && !more && !loading && !failed;
    current = rows.indexOf(selected);
    shown = current < 0 ? QString() : selected;
}

void SavedPosts::step(int count) {
    if (rows.rowCount() > 0)
        selected = rows.at(std::clamp(rows.indexOf(selected) + count, 0, rows.rowCount() - 1)).post;
}

void SavedPosts::forget(const QUuid& post) {
    std::erase_if(posts, [&](const NoticePost& known) { return known.post.id == post; });
    if (QUuid(selected.value()) == post)
        selected = QString();
    // The removal has shifted the pages that aren't loaded yet, so start again with the first one.
    if (cursor || loading || failed) {
        posts.clear();
        cursor.reset();
        load();
    }
    update();
}

#include "moc_SavedPosts.cpp"
