#include "PhotoElements.h"

#include "ExpandedPhotos.h"
#include "MediaSize.h"
#include "ViewedMedia.h"

namespace {

constexpr QSizeF frontCard(180, 194);
constexpr QSizeF otherCards(142, 158);

QVariantMap card(const ShownPhoto& photo, int attachment) {
    return {{"name", photo.name},
            {"media", QVariant::fromValue(photo.media)},
            {"file", photo.file},
            {"size", photo.size},
            {"attachment", attachment}};
}

} // namespace

QVariantMap photosElement(const std::vector<ShownPhoto>& photos, int first) {
    if (photos.size() == 1) {
        auto element = card(photos.front(), first);
        element["kind"] = "photo";
        return element;
    }
    QVariantList cards;
    qreal highest = 0;
    for (const auto& photo : photos) {
        auto fields = card(photo, first + int(cards.size()));
        const auto inFront = fit(photo.size, frontCard);
        fields["inFront"] = inFront;
        fields["behind"] = fit(photo.size, otherCards);
        cards.append(fields);
        highest = std::max(highest, inFront.height());
    }
    return {{"kind", "photos"},        {"photos", cards}, {"first", first},
            {"foldedHeight", highest}, {"front", 0},      {"expanded", false}};
}

void arrangePhotos(QVariantList& elements, const Session& session, const QString& group) {
    for (auto& element : elements) {
        auto fields = element.toMap();
        if (fields["kind"] != "photos")
            continue;
        const ChatMediaItem::ID id{group, fields["first"].toInt()};
        fields["group"] = group;
        fields["expanded"] = session.get<ExpandedPhotos>().contains(id);
        const auto front = session.get<ViewedMedia>().front(id);
        // If the photo in front has expired, the first one replaces it.
        if (const int place = front ? front->index - id.index : 0; place < fields["photos"].toList().size())
            fields["front"] = place;
        element = fields;
    }
}
