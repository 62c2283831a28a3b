#include "LinkCard.h"

#include "MessageCardStyle.h"
#include "ShownName.h"
#include "WebPictures.h"

namespace {

QString shown(const std::optional<QString>& text) {
    return shownName(text.value_or(QString()));
}

/// Like `shown`, but for texts with several lines.
QString shownLines(const std::optional<QString>& text) {
    // More than the four lines that a card shows.
    constexpr qsizetype maxLength = 400;
    QStringList lines;
    for (const auto& line : text.value_or(QString()).trimmed().left(maxLength).split('\n'))
        lines += visibleText(line);
    return lines.join('\n');
}

QString pictureOf(const KnownLink& known) {
    if (known.song)
        return known.song->artworkUrl.value_or(QString());
    return known.details ? known.details->imageUrl.value_or(QString()) : QString();
}

/// Returns whether there is a picture, or may be one later. The sender's preview counts until the details of
/// the service have been loaded.
bool expectsPicture(const LinkDetails& details, const KnownLink& known) {
    const auto address = known.details ? pictureOf(known) : details.imageUrl.value_or(QString());
    return WebPictures::address(address).has_value();
}

QVariantMap postFields(const QString& host, const LinkDetails& details, bool pictured) {
    const auto name = shown(details.authorName), handle = shown(details.authorHandle);
    return {{"kind", "postLink"},
            {"name", !name.isEmpty()     ? name
                     : !handle.isEmpty() ? handle
                                         : host},
            {"handle", handle.isEmpty() ? handle : '@' + handle},
            {"words", shownLines(details.description)},
            {"pictured", pictured}};
}

QVariantMap songFields(const QString& title, const LinkDetails& details,
                       const std::optional<SongPart>& song) {
    return {{"kind", "songLink"},
            {"title", song ? shownName(song->title) : title},
            {"artist", song ? shownName(song->artist) : shown(details.authorName)},
            {"audio", song ? absoluteString(song->audio().value_or(QUrl())) : QString()}};
}

QVariantMap tileFields(const ChatLink::Label& label, MessageCardStyle::Kind style) {
    return {{"kind", "tileLink"}, {"title", label.title}, {"subtitle", label.source}, {"style", int(style)}};
}

/// The fields of the cards for pages and places.
QVariantMap pageFields(const QString& kind, const ChatLink::Label& label, const LinkDetails& details,
                       bool pictured) {
    return {{"kind", kind},
            {"title", label.title},
            {"detail", shownLines(details.description)},
            {"pictured", pictured}};
}

/// Returns the sender's preview if there is one. For posts, prefers that of the service, because a sender
/// could invent a post by any person.
LinkDetails shownDetails(const ChatLink& link, const KnownLink& known) {
    const auto details = known.details.value_or(LinkDetails());
    const bool isKnownPost = link.isPost() && (details.headline() || details.imageUrl);
    return isKnownPost ? details : link.supplied.value_or(details);
}

/// The fields that depend on the kind of card.
QVariantMap fieldsOf(const ChatLink& link, const KnownLink& known) {
    const auto details = shownDetails(link, known);
    const auto label = link.label(details);
    const auto style = MessageCardStyle::of(link.url);
    if (style == MessageCardStyle::Music)
        return songFields(label.title, details, known.song);
    if (style == MessageCardStyle::Movie)
        return {{"kind", "videoLink"}, {"title", label.title}};
    if (style == MessageCardStyle::Web && link.isPost() && (details.authorName || details.authorHandle))
        return postFields(cardHost(link.url), details, expectsPicture(details, known));
    if (style == MessageCardStyle::Place)
        return pageFields("placeLink", label, details, expectsPicture(details, known));
    return style == MessageCardStyle::Web && details.headline()
               ? pageFields("pageLink", label, details, details.imageUrl.has_value())
               : tileFields(label, style);
}

} // namespace

QVariantMap linkElement(const ChatLink& link) {
    return {{"kind", "link"}, {"link", QVariant::fromValue(link)}};
}

QVariantMap linkCard(const ChatLink& link, const KnownLink& known) {
    auto card = fieldsOf(link, known);
    card["link"] = link.url;
    card["address"] = absoluteString(link.url);
    card["source"] = shownHost(link.url);
    card["picture"] = pictureOf(known);
    return card;
}

QVariantMap linkTile(const ChatLink& link, const KnownLink& known) {
    auto tile = tileFields(link.label(shownDetails(link, known)), MessageCardStyle::of(link.url));
    tile["link"] = link.url;
    tile["address"] = absoluteString(link.url);
    tile["picture"] = pictureOf(known);
    return tile;
}
