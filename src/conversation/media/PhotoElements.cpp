#include "PhotoElements.h"

#include "ExpandedPhotos.h"
#include "MediaSize.h"

namespace {

constexpr QSizeF frontCard(180, 194);
constexpr QSizeF otherCards(142, 158);

QVariantMap card(const ShownPhoto& photo) {
    return {{"name", photo.name}, {"url", photo.url}, {"file", photo.file}, {"size", photo.size}};
}

} // namespace

QVariantMap photosElement(const std::vector<ShownPhoto>& photos, int first) {
    if (photos.size() == 1) {
        auto element = card(photos.front());
        element["kind"] = "photo";
        return element;
    }
    QVariantList cards;
    qreal highest = 0;
    for (const auto& photo : photos) {
        auto fields = card(photo);
        fields["folded"] = fit(photo.size, cards.isEmpty() ? frontCard : otherCards);
        cards.append(fields);
        highest = std::max(highest, fit(photo.size, frontCard).height());
    }
    return {{"kind", "photos"},
            {"photos", cards},
            {"first", first},
            {"foldedHeight", highest},
            {"expanded", false}};
}

void showExpandedPhotos(QVariantList& elements, const ExpandedPhotos& expanded, const QString& group) {
    for (auto& element : elements) {
        auto fields = element.toMap();
        if (fields["kind"] != "photos")
            continue;
        fields["expanded"] = expanded.contains({group, fields["first"].toInt()});
        element = fields;
    }
}
