#include "ScaledPictureCache.h"

#include <algorithm>
#include <cmath>

namespace {

/// Returns whether two forms only differ in their size.
bool haveSameShape(const PictureForm& one, const PictureForm& other) {
    const qreal scale = qreal(one.size.width()) / other.size.width();
    return one.hasBackground == other.hasBackground &&
           std::abs(other.size.height() * scale - one.size.height()) <= 1 &&
           std::abs(other.radius * scale - one.radius) <= 1;
}

} // namespace

QImage ScaledPictureCache::cached(const QString& name, const PictureForm& form) const {
    const auto* known = pictures.object(name);
    if (!known)
        return {};
    auto found = std::ranges::find(*known, form, &Shaped::form);
    if (found == known->end())
        found = std::ranges::find_if(
            *known, [&](const PictureForm& other) { return haveSameShape(form, other); }, &Shaped::form);
    return found == known->end() ? QImage() : found->picture;
}

void ScaledPictureCache::insert(const QString& name, const PictureForm& form, const QImage& picture) {
    const std::unique_ptr<Sizes> known(pictures.take(name));
    auto sizes = known ? *known : Sizes();
    std::erase_if(sizes, [&](const Shaped& shaped) { return shaped.form == form; });
    sizes.push_back({form, picture});
    qsizetype bytes = 0;
    for (const auto& shaped : sizes)
        bytes += shaped.picture.sizeInBytes();
    pictures.insert(name, new Sizes(std::move(sizes)), std::max<qsizetype>(1, bytes));
}
