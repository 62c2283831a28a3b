#include "LibraryPickerModel.h"

#include "ChatDraft.h"

#include <QLocale>

void LibraryPickerModel::begin() {
    open(conversation ? conversation->session : store->session);
}

void LibraryPickerModel::show(const std::vector<LibraryFile>& files) {
    std::vector<Row> list;
    for (const auto& file : files)
        list.push_back({.file = file.id,
                        .name = file.name(),
                        .savedBy = file.savedByDisplayName,
                        .amount = QLocale().formattedDataSize(file.sizeBytes, 1, QLocale::DataSizeSIFormat),
                        .chosen = selection.contains(file.id)});
    canAttach = std::ranges::any_of(list, &Row::chosen);
    rows.set(std::move(list));
}

void LibraryPickerModel::toggle(const QUuid& file) {
    anchor = file;
    if (!selection.remove(file))
        selection.insert(file);
    update();
}

void LibraryPickerModel::choose(const QUuid& file) {
    anchor = file;
    selection = {file};
    update();
}

void LibraryPickerModel::extend(const QUuid& file) {
    const int from = std::max(rows.indexOf(anchor), 0);
    const int to = rows.indexOf(file);
    selection.clear();
    for (int row = std::min(from, to); row <= std::max(from, to); ++row)
        selection.insert(rows.at(row).file);
    update();
}

bool LibraryPickerModel::attach() {
    if (!library->session.token())
        return false;
    QVariantList chosen;
    for (const auto& file : library->files.value()) {
        const int row = rows.indexOf(file.id);
        if (row < 0 || !rows.at(row).chosen)
            continue;
        chosen.append(QVariant::fromValue(file));
        if (conversation.value())
            conversation->draft.imports.add(
                [file, session = library->session] { return FileLibrary::attachment(file, session); });
    }
    if (chosen.isEmpty())
        return false;
    Q_EMIT attached(chosen);
    return true;
}

#include "moc_LibraryPickerModel.cpp"
