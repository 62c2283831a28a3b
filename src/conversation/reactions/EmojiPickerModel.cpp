#include "EmojiPickerModel.h"

#include "FaceCatalog.h"
#include "ReactionEmojiCatalog.h"

namespace {

bool fits(const FaceCatalog::Face& face, const QString& search) {
    for (const auto& text : {face.code, face.description, face.descriptionZh.value_or(QString()), face.emoji})
        if (text.contains(search, Qt::CaseInsensitive))
            return true;
    return false;
}

} // namespace

EmojiPickerModel::EmojiPickerModel() {
    find();
    search.onChange(this, &EmojiPickerModel::find);
    faces.onChange(this, &EmojiPickerModel::find);
    pack.onChange(this, &EmojiPickerModel::find);
}

void EmojiPickerModel::find() {
    // Ignore a space at the end, because the next word hasn't been typed yet.
    const auto wanted = search.value().trimmed();
    std::vector<Row> found;
    if (pack.value().isEmpty())
        for (const auto& [emoji, keywords] : ReactionEmojiCatalog::items(wanted))
            found.push_back({QString::fromUtf8(emoji), QString::fromUtf8(keywords), QString()});
    if (!pack.value().isEmpty() || (faces && !wanted.isEmpty()))
        for (const auto& known : FaceCatalog::packs())
            for (const auto& face : known.faces)
                if ((pack.value().isEmpty() || known.id == pack) && fits(face, wanted))
                    found.push_back({face.code, face.description, FaceCatalog::character(face)});
    first = found.empty() ? QString() : found.front().emoji;
    rows.set(std::move(found));
}

#include "moc_EmojiPickerModel.cpp"
