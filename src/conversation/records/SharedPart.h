#pragma once

#include "Boxed.h"
#include "SharedCard.h"

struct MessagePart;

/// An element in the list of a message's parts and cards. Only cards and texts are stored completely.
struct SharedPart {
    struct Image {
        bool operator==(const Image&) const = default;
    };
    struct Other {
        bool operator==(const Other&) const = default;
    };

    using Value = std::variant<SharedCard, QString, Image, Other>;

    SharedPart(SharedCard card)
        : value(std::move(card)) {}
    explicit SharedPart(Value value)
        : value(std::move(value)) {}
    explicit SharedPart(const MessagePart& part);

    Value value;
    bool operator==(const SharedPart&) const = default;

    const SharedCard* card() const { return std::get_if<SharedCard>(&value); }
};

/// In the outbox, a part is stored as an object with one key, which is its kind.
template <>
struct JsonCodec<SharedPart> {
    static SharedPart read(const JsonValue& value, Keys keys);
    static QJsonValue write(const SharedPart& part, Keys keys);
};

/// Returns the cards among the parts of a message. There are no parts if the message has no cards.
std::vector<SharedCard> cards(const Boxed<std::vector<SharedPart>>& parts);

struct ForwardedParts {
    QString text;
    /// The message parts of the images, in the same order.
    std::vector<QJsonObject> images;
    bool group = false;
};
/// Returns the parts of a message that forwards these. Throws if a card is invalid.
std::vector<QJsonObject> forwarded(const std::vector<SharedPart>& parts, const ForwardedParts& with);
