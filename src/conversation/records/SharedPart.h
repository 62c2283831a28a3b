#pragma once

#include "Boxed.h"
#include "SharedCard.h"

struct MessagePart;

/// One place in the order of a message's parts and cards. Only cards and texts are kept whole.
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

/// As it is stored with a queued send: an object whose one key names the kind.
template <>
struct JsonCodec<SharedPart> {
    static SharedPart read(const JsonValue& value, Keys keys);
    static QJsonValue write(const SharedPart& part, Keys keys);
};

/// Of a message or a copy of one, which has these parts only if there is a card among them.
std::vector<SharedCard> cards(const Boxed<std::vector<SharedPart>>& parts);

struct ForwardedParts {
    QString text;
    /// Parts of the images that go with it, in order.
    std::vector<QJsonObject> images;
    bool group = false;
};
/// The parts of a message that repeats these. Throws when a card has become unusable.
std::vector<QJsonObject> forwarded(const std::vector<SharedPart>& parts, const ForwardedParts& with);
