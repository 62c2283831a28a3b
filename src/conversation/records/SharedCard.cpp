#include "SharedCard.h"

#include "Hosts.h"
#include "MessageLink.h"
#include "ServiceText.h"
#include "Translated.h"

#include <QRegularExpression>
#include <QUrlQuery>
#include <algorithm>

namespace {

using Destinations = std::vector<SharedCard::Destination>;

constexpr size_t maxPlaces = 20;

QUrl mapAddress(const QString& path, const QList<std::pair<QString, QString>>& items) {
    QUrl url("https://maps.apple.com" + path);
    QUrlQuery query;
    for (const auto& [name, value] : items)
        query.addQueryItem(name, QString::fromLatin1(QUrl::toPercentEncoding(value, ",")));
    url.setQuery(query);
    return url;
}

QString degrees(double value) {
    return QString::number(value, 'g', QLocale::FloatingPointShortest);
}

template <class List, class Identity>
bool areDistinct(const List& list, Identity identity) {
    QSet<QString> ids;
    for (const auto& element : list)
        ids.insert(std::invoke(identity, element));
    return ids.size() == qsizetype(list.size()) && !ids.contains(QString());
}

Destinations appDestination(const SharedCard& card) {
    static const QRegularExpression slug(QRegularExpression::anchoredPattern("[A-Za-z0-9_-][A-Za-z0-9._-]*"));
    if (!card.miniAppId || !card.appId || !slug.match(*card.appId).hasMatch())
        return {};
    const QUrl url("https://" + Hosts::current().web + "/explore/apps/" + *card.appId);
    const auto name = card.name.value_or(QString());
    return {{.url = url,
             .title = name.isEmpty() ? translated("Mini app") : name,
             .subtitle = card.roomId ? translated("Invitation unavailable on this computer")
                                     : card.description.value_or(cardHost(url))}};
}

/// Places for which the card only contains ids of the map service.
Destinations identifiedPlaces(const SharedCard& card) {
    const auto& ids = *card.applePlaceIds;
    if ((card.places && !card.places->empty()) || ids.isEmpty() || size_t(ids.size()) > maxPlaces ||
        !areDistinct(ids, std::identity()))
        return {};
    Destinations result;
    for (const auto& id : ids) {
        const auto url = mapAddress("/place", {{"place-id", id}});
        result.push_back(
            {.url = url, .title = card.query.value_or(translated("Apple Maps")), .subtitle = cardHost(url)});
    }
    return result;
}

bool isUsable(const SharedCard::Place& place) {
    return !place.name.trimmed().isEmpty() && std::abs(place.coordinate.latitude) <= 90 &&
           std::abs(place.coordinate.longitude) <= 180;
}

Destinations describedPlaces(const SharedCard& card) {
    if (!card.places || card.places->empty() || card.places->size() > maxPlaces ||
        !areDistinct(*card.places, &SharedCard::Place::id) || !std::ranges::all_of(*card.places, isUsable))
        return {};
    Destinations result;
    for (const auto& place : *card.places) {
        const auto position = degrees(place.coordinate.latitude) + ',' + degrees(place.coordinate.longitude);
        result.push_back({.url = mapAddress("/", {{"ll", position}, {"q", place.name}}),
                          .title = place.name,
                          .subtitle = place.address,
                          .coordinate = place.coordinate});
    }
    return result;
}

/// Removes differences in how programs write URLs: which characters they encode, and 48.0 instead of 48.
QString comparable(const QString& text) {
    static const QRegularExpression wholeNumber(R"((?<=\d)\.0(?!\d))");
    return QUrl::fromPercentEncoding(text.toUtf8()).remove(wholeNumber);
}

} // namespace

SharedCard JsonCodec<SharedCard>::read(const JsonValue& value, Keys keys) {
    auto card = readRecord<SharedCard>(value, keys);
    const auto version = JsonReader(value, keys).value("version");
    if (const auto text = version.text())
        card.version = *text;
    else if (const auto number = version.integer())
        card.version = *number;
    if (card.applePlaceIds && !card.places)
        card.places.emplace();
    return card;
}

QJsonValue JsonCodec<SharedCard>::write(const SharedCard& card, Keys keys) {
    auto object = writeRecord(card, keys);
    if (card.version)
        object["version"] =
            std::visit([](const auto& version) { return QJsonValue(version); }, *card.version);
    return object;
}

std::vector<SharedCard::Destination> SharedCard::destinations() const {
    if (type == u"mini_app")
        return appDestination(*this);
    if (type != u"map" || version != Version(1) || !id || id->isEmpty())
        return {};
    return applePlaceIds ? identifiedPlaces(*this) : describedPlaces(*this);
}

size_t SharedCard::selected() const {
    if (!initialSelectedPlaceId)
        return 0;
    if (applePlaceIds)
        if (const auto index = applePlaceIds->indexOf(*initialSelectedPlaceId); index >= 0)
            return size_t(index);
    if (places)
        if (const auto place = std::ranges::find(*places, *initialSelectedPlaceId, &Place::id);
            place != places->end())
            return size_t(place - places->begin());
    return 0;
}

std::optional<QString> SharedCard::title() const {
    const auto links = destinations();
    if (links.empty())
        return std::nullopt;
    const auto index = selected();
    return links[index < links.size() ? index : 0].title;
}

QString SharedCard::equivalent() const {
    if (type == u"mini_app")
        return title().value_or(translated("Mini app"));
    QStringList entries;
    for (const auto& link : destinations()) {
        auto line = link.title;
        if (!link.coordinate)
            line += " — " + translated("Place") + ' ' + QString::number(entries.size() + 1);
        else if (link.subtitle)
            line += " — " + *link.subtitle;
        entries += line + '\n' + absoluteString(link.url);
    }
    return entries.join(applePlaceIds ? u"\n\n" : u"\n");
}

QString caption(const std::vector<SharedCard>& cards, const QString& text) {
    // Don't show an empty bubble for a text that consists of spaces.
    if (std::ranges::all_of(text, [](QChar letter) { return letter.isSpace(); }))
        return {};
    if (cards.empty())
        return text;
    const auto standsForText = [words = comparable(text)](const SharedCard& card) {
        return sameText(comparable(card.equivalent()), words);
    };
    return std::ranges::any_of(cards, standsForText) ? QString() : text;
}
