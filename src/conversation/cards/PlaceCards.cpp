#include "PlaceCards.h"

#include "SharedCard.h"

#include <QLocale>

namespace {

QString ratingOf(const SharedCard::Place& place) {
    const auto rating = place.rating;
    return rating && *rating >= 0 && *rating <= 5 ? QLocale().toString(*rating, 'f', 1) : QString();
}

} // namespace

QVariantMap placeElement(const SharedCard& card) {
    const auto destinations = card.destinations();
    if (destinations.empty())
        return {};
    QVariantList places;
    for (size_t index = 0; index < destinations.size(); ++index) {
        const auto& [url, title, subtitle, coordinate] = destinations[index];
        QVariantMap shown{{"link", url},
                          {"title", title},
                          {"subtitle", subtitle.value_or(QString())},
                          {"mapped", coordinate.has_value()}};
        if (coordinate) {
            const auto& place = card.places->at(index);
            shown.insert({{"latitude", coordinate->latitude},
                          {"longitude", coordinate->longitude},
                          {"rating", ratingOf(place)},
                          {"category", place.category.value_or(QString())},
                          {"price", place.priceText.value_or(QString())}});
        }
        places.append(shown);
    }
    return {{"kind", "place"}, {"places", places}, {"first", int(card.selected())}};
}

QVariantMap appElement(const SharedCard& card) {
    const auto destinations = card.destinations();
    if (destinations.empty())
        return {};
    const auto& app = destinations.front();
    return {{"kind", "miniApp"},
            {"link", app.url},
            {"title", app.title},
            {"subtitle", app.subtitle.value_or(QString())},
            // Invitations to a room of the app aren't supported.
            {"usable", !card.roomId}};
}
