#pragma once

#include "Json.h"

#include <QString>
#include <QStringList>
#include <QUrl>
#include <optional>
#include <variant>
#include <vector>

/// A structured item beside a message's text: places on a map, or a mini app.
struct SharedCard {
    struct Place {
        struct Coordinate {
            double latitude;
            double longitude;
            bool operator==(const Coordinate&) const = default;
        };

        QString id;
        QString name;
        std::optional<QString> address;
        std::optional<QString> category;
        std::optional<double> rating;
        std::optional<QString> priceText;
        Coordinate coordinate;
        bool operator==(const Place&) const = default;
    };
    /// The target of a card.
    struct Destination {
        QUrl url;
        QString title;
        std::optional<QString> subtitle;
        std::optional<Place::Coordinate> coordinate;
        bool operator==(const Destination&) const = default;
    };
    /// A number for maps, a text for mini apps.
    using Version = std::variant<qint64, QString>;

    /// "map" or "mini_app".
    QString type;
    std::optional<Version> version;
    std::optional<QString> id;
    std::optional<QString> query;
    std::optional<std::vector<Place>> places;
    std::optional<QStringList> applePlaceIds;
    std::optional<QString> initialSelectedPlaceId;
    std::optional<QString> miniAppId;
    std::optional<QString> roomId;
    std::optional<QString> appId;
    std::optional<QString> name;
    std::optional<QString> description;
    std::optional<QString> iconUrl;

    bool operator==(const SharedCard&) const = default;

    /// Returns an empty list if the card is invalid.
    std::vector<Destination> destinations() const;
    /// The destination to show first.
    size_t selected() const;
    std::optional<QString> title() const;
    /// The card as plain text.
    QString equivalent() const;
};
BOOST_DESCRIBE_STRUCT(SharedCard::Place::Coordinate, (), (latitude, longitude))
BOOST_DESCRIBE_STRUCT(SharedCard::Place, (), (id, name, address, category, rating, priceText, coordinate))

/// `version` is missing here, because it can be a number or a text. The codec reads and writes it.
BOOST_DESCRIBE_STRUCT(SharedCard, (),
                      (type, id, query, places, applePlaceIds, initialSelectedPlaceId, miniAppId, roomId,
                       appId, name, description, iconUrl))

template <>
struct JsonCodec<SharedCard> {
    static SharedCard read(const JsonValue& value, Keys keys);
    static QJsonValue write(const SharedCard& card, Keys keys);
};

/// Returns the text to show above the cards. It is empty if a card already shows the same text.
QString caption(const std::vector<SharedCard>& cards, const QString& text);
