#include "EmojiPickerModel.h"

#include "ReactionEmojiCatalog.h"

EmojiPickerModel::EmojiPickerModel() {
    find();
    change = search.addNotifier([this] { find(); });
}

void EmojiPickerModel::find() {
    std::vector<Row> found;
    for (const auto& [emoji, keywords] : ReactionEmojiCatalog::items(search))
        found.push_back({QString::fromUtf8(emoji), QString::fromUtf8(keywords)});
    first = found.empty() ? QString() : found.front().emoji;
    rows.set(std::move(found));
}

#include "moc_EmojiPickerModel.cpp"
