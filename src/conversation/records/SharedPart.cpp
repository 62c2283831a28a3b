#include "SharedPart.h"

#include "ChatMentionDraft.h"
#include "MessagePart.h"
#include "NetworkError.h"

#include <span>

SharedPart::SharedPart(const MessagePart& part)
    : value(Other()) {
    if (part.type == u"text")
        value = part.text.value_or(QString());
    else if (part.type == u"image" || part.type == u"image_content")
        value = Image();
}

std::vector<SharedCard> cards(const Boxed<std::vector<SharedPart>>& parts) {
    std::vector<SharedCard> result;
    for (const auto& part : parts ? *parts : std::vector<SharedPart>())
        if (const auto* card = part.card())
            result.push_back(*card);
    return result;
}

std::vector<QJsonObject> forwarded(const std::vector<SharedPart>& parts, const ForwardedParts& with) {
    const auto textPart = [&](const QString& text) {
        return QJsonObject{{"type", "text"}, {"text", with.group ? ChatMentionDraft::quoted(text) : text}};
    };
    std::vector<QJsonObject> result;
    std::span images = with.images;
    const SharedCard* firstCard = nullptr;
    bool hasText = false;
    for (const auto& part : parts) {
        if (const auto* text = std::get_if<QString>(&part.value)) {
            result.push_back(textPart(*text));
            hasText = hasText || !text->trimmed().isEmpty();
        } else if (const auto* card = part.card()) {
            if (card->destinations().empty())
                throw NetworkError(NetworkError::Kind::invalidResponse);
            result.push_back(toJson(*card, Keys::snakeCase).toObject());
            if (!firstCard)
                firstCard = card;
        } else if (std::holds_alternative<SharedPart::Image>(part.value) && !images.empty()) {
            result.push_back(images.front());
            images = images.subspan(1);
        }
    }

    // If there is no text, add one that describes the card, for clients that can't show cards.
    if (!hasText && !with.text.isEmpty())
        result.insert(result.begin(), textPart(with.text));
    else if (!hasText && firstCard)
        result.insert(firstCard->type == u"mini_app" ? result.begin() : result.end(),
                      textPart(firstCard->equivalent()));
    result.insert(result.end(), images.begin(), images.end());
    return result;
}

SharedPart JsonCodec<SharedPart>::read(const JsonValue& value, Keys keys) {
    const JsonReader object(value, keys);
    std::vector<SharedPart> kinds;
    if (object.has("card"))
        kinds.push_back(SharedPart(JsonReader(object.value("card"), keys).required<SharedCard>("_0")));
    if (object.has("text"))
        kinds.push_back(
            SharedPart(SharedPart::Value(JsonReader(object.value("text"), keys).required<QString>("_0"))));
    if (object.has("image"))
        kinds.push_back(SharedPart(SharedPart::Value(SharedPart::Image())));
    if (object.has("other"))
        kinds.push_back(SharedPart(SharedPart::Value(SharedPart::Other())));
    if (kinds.size() != 1)
        throw JsonFailure({}, "Invalid number of keys found, expected one.");
    return kinds.front();
}

QJsonValue JsonCodec<SharedPart>::write(const SharedPart& part, Keys keys) {
    if (const auto* card = part.card())
        return QJsonObject{{"card", QJsonObject{{"_0", toJson(*card, keys)}}}};
    if (const auto* text = std::get_if<QString>(&part.value))
        return QJsonObject{{"text", QJsonObject{{"_0", *text}}}};
    const bool isImage = std::holds_alternative<SharedPart::Image>(part.value);
    return QJsonObject{{isImage ? "image" : "other", QJsonObject()}};
}
