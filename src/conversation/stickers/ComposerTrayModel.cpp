#include "ComposerTrayModel.h"

#include "FaceCatalog.h"
#include "RecentChoices.h"

namespace {

bool isStickerID(const QString& choice) {
    return !QUuid(choice).isNull();
}

} // namespace

ComposerTrayModel::ComposerTrayModel() {
    conversation.onChange(this, &ComposerTrayModel::follow);
}

QVariantList ComposerTrayModel::packs() {
    std::vector<Pack> list;
    for (const auto& pack : FaceCatalog::packs()) {
        const auto face =
            std::ranges::find(pack.faces, pack.thumbnailImageName, &FaceCatalog::Face::imageName);
        if (face != pack.faces.end())
            list.push_back({.pack = pack.id,
                            .title = pack.id.left(1).toUpper() + pack.id.sliced(1),
                            .face = FaceCatalog::character(*face)});
    }
    return variantOf(list).toList();
}

void ComposerTrayModel::follow() {
    stickers = &conversation->session.get<UserStickers>();
    const auto& items = stickers->items;
    connect(&items, &RowModelBase::rowsInserted, this, &ComposerTrayModel::update);
    connect(&items, &RowModelBase::rowsRemoved, this, &ComposerTrayModel::update);
    connect(&items, &RowModelBase::rowsMoved, this, &ComposerTrayModel::update);
    connect(&items, &RowModelBase::dataChanged, this, &ComposerTrayModel::update);
    update();
}

void ComposerTrayModel::begin() {
    choices = RecentChoices::load(conversation->accountID());
    isChecked = false;
    renewed.clear();
    update();
    if (std::ranges::any_of(choices, isStickerID))
        scope.start(check());
}

Task<> ComposerTrayModel::check() {
    co_await stickers->load();
    isChecked = true;
    update();
}

void ComposerTrayModel::update() {
    const auto& items = stickers->items;
    std::vector<UserSticker> all{{}};
    for (int row = 0; row < items.rowCount(); ++row)
        all.push_back(items.at(row));

    std::vector<Choice> shown;
    for (const auto& choice : choices) {
        if (!isStickerID(choice)) {
            const auto* const face = FaceCatalog::face(choice);
            if (face || !choice.startsWith('['))
                shown.push_back({.choice = choice,
                                 .title = face ? face->description : choice,
                                 .face = face ? QString(FaceCatalog::character(*face)) : QString(),
                                 .isSticker = false});
            continue;
        }
        const int row = items.indexOf(QUuid(choice));
        if (row >= 0 || !isChecked)
            shown.push_back(
                {.choice = choice, .isSticker = true, .url = row >= 0 ? items.at(row).url : QString()});
    }
    tiles.set(std::move(all));
    recent.set(std::move(shown));
}

void ComposerTrayModel::renew(const QUuid& sticker) {
    if (renewed.contains(sticker))
        return;
    renewed.insert(sticker);
    stickers->refresh();
}

void ComposerTrayModel::record(const QString& choice) {
    RecentChoices::record(choice, conversation->accountID());
}

bool ComposerTrayModel::send(const QUuid& sticker) {
    record(sticker.toString(QUuid::WithoutBraces).toUpper());
    return stickers->send(sticker, conversation);
}

#include "moc_ComposerTrayModel.cpp"
