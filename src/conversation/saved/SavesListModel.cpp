#include "SavesListModel.h"

#include "CardElements.h"
#include "DateText.h"
#include "MessageElements.h"
#include "MessageSummary.h"
#include "SavedMessages.h"

#include <algorithm>

namespace {

ShownSave whole(const SavedMessage& save, const SavedMessages& saves) {
    const auto caption = save.caption();
    ShownSave shown{.save = save.id,
                    .sender = save.sender,
                    .chat = save.chat,
                    .time = save.date ? dateText(*save.date, "yMMMdjmm") : QString(),
                    .words = caption.isEmpty() ? QVariantList() : plainParts(caption),
                    .elements = cardElements(save.cards())};
    for (int file = 0; file < int(save.files.size()); ++file) {
        const auto& [name, seconds, missing, retryKey] = save.files[size_t(file)];
        const auto url = saves.url(save, file);
        shown.files.push_back({.name = name,
                               .path = url ? url->toLocalFile() : QString(),
                               .fetchable = !url && retryKey.has_value()});
    }
    return shown;
}

} // namespace

SavedMessages& SavesListModel::saves() const {
    return store->session.get<SavedMessages>();
}

void SavesListModel::begin() {
    auto& saves = this->saves();
    busy.setBinding([&saves] { return saves.busy.value(); });
    error.setBinding([&saves] { return saves.error.value(); });
    saves.items.onChange(this, [this] {
        update();
        chooseFirst();
    });
    // A search clears the selection, because it may hide the selected messages.
    query.onChange(this, [this] { set({}); });
    update();
    chooseFirst();
}

std::vector<SavedMessage> SavesListModel::filtered() const {
    auto items = saves().items.value();
    std::erase_if(items, [this](const SavedMessage& save) { return !save.matches(query); });
    return items;
}

std::vector<SavedMessage> SavesListModel::selected() const {
    auto items = filtered();
    std::erase_if(items, [this](const SavedMessage& save) { return !selection.contains(save.id); });
    return items;
}

void SavesListModel::update() {
    std::vector<SaveRow> list;
    for (const auto& save : filtered())
        list.push_back({.save = save.id,
                        .sender = save.sender,
                        .preview = plainLine(save.preview()),
                        .chat = save.chat,
                        .chosen = selection.contains(save.id)});
    rows.set(std::move(list));

    const auto chosen = selected();
    std::vector<ShownSave> blocks;
    dates.observe([&] {
        std::ranges::transform(chosen, std::back_inserter(blocks),
                               [this](const SavedMessage& save) { return whole(save, saves()); });
    });
    shown.set(std::move(blocks));
    empty = saves().items.value().empty();
    canForward = !chosen.empty() && std::ranges::all_of(chosen, &SavedMessage::canForward);
    current = anchor.isNull() ? -1 : rows.indexOf(anchor);
}

void SavesListModel::chooseFirst() {
    const auto& items = saves().items.value();
    const auto now = items.empty() ? QUuid() : items.front().id;
    if (std::exchange(first, now) != now && selection.isEmpty() && rows.rowCount() > 0)
        choose(0);
}

void SavesListModel::set(QSet<QUuid> chosen) {
    selection = std::move(chosen);
    if (selection.isEmpty())
        anchor = QUuid();
    update();
}

void SavesListModel::choose(int row) {
    if (row < 0 || row >= rows.rowCount())
        return;
    anchor = rows.at(row).save;
    set({anchor});
}

void SavesListModel::toggle(int row) {
    auto chosen = selection;
    anchor = rows.at(row).save;
    if (!chosen.remove(anchor))
        chosen.insert(anchor);
    set(std::move(chosen));
}

void SavesListModel::extend(int row) {
    if (row < 0 || row >= rows.rowCount())
        return;
    if (anchor.isNull())
        return choose(row);
    const int from = std::max(rows.indexOf(anchor), 0);
    QSet<QUuid> chosen;
    for (int place = std::min(from, row); place <= std::max(from, row); ++place)
        chosen.insert(rows.at(place).save);
    set(std::move(chosen));
    current = row;
}

void SavesListModel::chooseAll() {
    QSet<QUuid> chosen;
    for (int row = 0; row < rows.rowCount(); ++row)
        chosen.insert(rows.at(row).save);
    set(std::move(chosen));
}

void SavesListModel::retry(const QUuid& save, int file) {
    saves().retry(save, file);
}

void SavesListModel::remove() {
    const auto chosen = selection;
    saves().remove(chosen);
    set({});
}

#include "moc_SavesListModel.cpp"
