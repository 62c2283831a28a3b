#include "PlaceCards.h"

#include "SharedCard.h"
#include "ShownName.h"

#include <QLocale>

namespace {

QString cleaned(const std::optional<QString>& text) {
    return shownName(text.value_or(QString()));
}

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
        QVariantMap fields{{"link", url},
                           {"title", shownName(title)},
                           {"subtitle", cleaned(subtitle)},
                           {"mapped", coordinate.has_value()}};
        if (coordinate) {
            const auto& place = card.places->at(index);
            fields.insert({{"latitude", coordinate->latitude},
                           {"longitude", coordinate->longitude},
                           {"rating", ratingOf(place)},
                           {"category", cleaned(place.category)},
                           {"price", cleaned(place.priceText)}});
        }
        places.append(fields);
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
            {"title", shownName(app.title)},
            {"subtitle", cleaned(app.subtitle)},
            // Invitations to a room of the app aren't supported.
            {"usable", !card.roomId}};
}
