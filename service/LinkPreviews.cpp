#include "Areas.h"
#include "PublicPages.h"
#include "Service.h"

#include <QRegularExpression>
#include <QUrlQuery>

namespace service {

using namespace std::chrono_literals;

namespace {

/// This service loads nothing from the web. So it only knows its own pages and those of the sample world.
QJsonValue preview(const Service& service, const Call& call) {
    const QUrl url(call.parameter("url"), QUrl::StrictMode);
    if (!url.isValid() || (url.scheme() != "https" && url.scheme() != "http") || url.host().isEmpty())
        throw Refusal{400, "This is no web address."};
    QJsonObject details{{"url", call.parameter("url")}};
    if (const auto page = publicPage(service, url)) {
        details["title"] = page->title;
        if (!page->text.isEmpty())
            details["description"] = page->text;
        return details;
    }
    const auto* page = service.world.pages.find(call.parameter("url"));
    if (!page)
        return details;
    details["title"] = page->title;
    const auto add = [&](const char* key, const std::optional<QString>& value) {
        if (value)
            details[key] = *value;
    };
    add("description", page->description);
    add("site_name", page->siteName);
    add("author_name", page->authorName);
    add("author_handle", page->authorHandle);
    if (page->picture)
        details["image_url"] = service.wire.mediaUrl(*page->picture);
    return details;
}

/// Returns the number of a song, which is in the query of an album's address, or at the end of a song's
/// address.
QString trackIn(const QUrl& url) {
    static const QRegularExpression form("^[1-9][0-9]*$");
    const auto number = QUrlQuery(url).queryItemValue("i");
    const auto track = number.isEmpty() ? url.path().section('/', -1) : number;
    return form.match(track).hasMatch() ? track : QString();
}

QJsonValue song(const Service& service, const Call& call) {
    const auto* song = service.world.songs.find(trackIn(QUrl(call.parameter("url"))));
    if (!song)
        throw Refusal{404, "There is no such song."};
    QJsonObject answer{{"track_id", song->id}, {"title", song->title}, {"artist", song->artist}};
    if (song->cover)
        answer["artwork_url"] = service.wire.mediaUrl(*song->cover);
    if (song->clip)
        answer["preview_url"] = service.wire.mediaUrl(*song->clip);
    return answer;
}

} // namespace

void serveLinkPreviews(Service& service) {
    service.api.route("GET", "/link-preview", [&](const Call& call) { return preview(service, call); });
    service.api.route("GET", "/songs/lookup", [&](const Call& call) { return song(service, call); });
}

} // namespace service
