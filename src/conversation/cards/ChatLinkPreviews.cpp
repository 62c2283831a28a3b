#include "ChatLinkPreviews.h"

#include "APIRequest.h"
#include "CardPicture.h"
#include "NetworkError.h"
#include "PictureReader.h"
#include "PictureThreads.h"
#include "WebPictures.h"

#include <QScopeGuard>

namespace {

constexpr auto previewLifetime = 900s;
/// For results without details, because the page may only have been slow to answer.
constexpr auto emptyPreviewLifetime = 15s;

template <class Entries>
auto valueIn(const Entries& entries, const typename Entries::key_type& key) {
    const auto entry = entries.find(key);
    return entry == entries.end() ? std::nullopt : std::optional(entry->second.value);
}

template <class Entries, class Value>
void keep(Entries& entries, const typename Entries::key_type& key, const Value& value) {
    constexpr size_t maximum = 100;
    if (entries.size() >= maximum)
        entries.clear();
    entries.insert_or_assign(key, typename Entries::mapped_type{Clock::now(), value});
}

template <class Entries>
bool isFresh(const Entries& entries, const typename Entries::key_type& key, Clock::duration span) {
    const auto entry = entries.find(key);
    return entry != entries.end() && Clock::now() < entry->second.since + span;
}

QString nameOf(const QString& address, Qt::Edges joined) {
    return QString::number(joined.toInt()) + ' ' + address;
}

} // namespace

ChatLinkPreviews::ChatLinkPreviews(Conversation& conversation)
    : ChatPart(conversation) {
    connect(&conversation, &Conversation::historyReset, this, &ChatLinkPreviews::clear);
}

void ChatLinkPreviews::clear() {
    for (const auto& [key, task] : std::exchange(pending, {}))
        task.cancel();
    values.clear();
    songs.clear();
    artwork.clear();
}

std::optional<LinkDetails> ChatLinkPreviews::known(const ChatLink& link) const {
    return valueIn(values, {link.address, link.trustedOnly});
}

std::optional<SongPart> ChatLinkPreviews::knownSong(const ChatLink& link) const {
    return valueIn(songs, link.address);
}

Task<LinkDetails> ChatLinkPreviews::details(ChatLink link) {
    const Key key{link.address, link.trustedOnly};
    if (const auto held = known(link)) {
        const bool isEmpty = !held->headline() && !held->imageUrl;
        if (isFresh(values, key, isEmpty ? emptyPreviewLifetime : previewLifetime))
            co_return *held;
    }
    auto& running = pending[key];
    if (!running)
        running = SharedTask(fetch(key));
    const auto fetching = running;
    co_return co_await fetching.value();
}

Task<LinkDetails> ChatLinkPreviews::fetch(Key key) {
    // After a reset, `pending` may already contain a newer request.
    const auto done = qScopeGuard([this, key, revision = conversation.revision.value()] {
        if (conversation.revision.value() == revision)
            pending.erase(key);
    });
    Parameters query{{"url", key.first}};
    if (key.second)
        query["trusted_only"] = "true";
    auto details =
        co_await conversation.read<LinkDetails>(APIRequest("/link-preview", HTTPMethod::get, query));
    if (details.url != key.first)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    keep(values, key, details);
    co_return details;
}

Task<SongPart> ChatLinkPreviews::song(ChatLink link) {
    if (isFresh(songs, link.address, previewLifetime))
        co_return songs.at(link.address).value;
    auto song = co_await conversation.read<SongPart>(
        APIRequest("/songs/lookup", HTTPMethod::get, Parameters{{"url", link.address}}));
    if (song.trackId != SongPart::trackIdIn(link.url))
        throw NetworkError(NetworkError::Kind::invalidResponse);
    keep(songs, link.address, song);
    co_return song;
}

QImage ChatLinkPreviews::cached(const QString& address, const PictureForm& form, Qt::Edges joined) const {
    return artwork.cached(nameOf(address, joined), form);
}

Task<QImage> ChatLinkPreviews::image(QString address, PictureForm form, Qt::Edges joined) {
    const auto revision = conversation.revision.value();
    const auto url = WebPictures::address(address);
    if (!url)
        throw NetworkError(NetworkError::Kind::invalidURL);
    const auto content = co_await conversation.session.get<WebPictures>().fetch(*url);
    const auto picture = co_await onPictureThread([content, form, joined] {
        return cardPicture(PictureReader(content).read(form.size, Qt::KeepAspectRatioByExpanding), form,
                           joined);
    });
    if (picture.isNull() || conversation.revision.value() != revision)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    artwork.insert(nameOf(address, joined), form, picture);
    co_return picture;
}

#include "moc_ChatLinkPreviews.cpp"
