#include "LibraryPickerModel.h"

#include "ChatDraft.h"
#include "FileLibrary.h"

#include <QLocale>

LibraryPickerModel::LibraryPickerModel() {
    inputs.push_back(store.addNotifier([this] { begin(store->session); }));
    inputs.push_back(room.addNotifier([this] { begin(room->session); }));
    inputs.push_back(query.addNotifier([this] {
        if (library) {
            update();
            searchOn();
        }
    }));
}

LibraryPickerModel::~LibraryPickerModel() = default;

void LibraryPickerModel::begin(const MacSession& session) {
    library = makeForViews<FileLibrary>(session);
    loading.setBinding([this] { return library->loading.value(); });
    error.setBinding([this] { return library->error.value(); });
    hasMore.setBinding([this] { return library->hasMore.value(); });
    empty.setBinding([this] {
        return rows.count == 0 && library->completedLoads > 0 && !loading && !hasMore &&
               error.value().isEmpty();
    });
    inputs.push_back(library->completedLoads.addNotifier([this] { searchOn(); }));
    update();
    scope.start(library->load(false));
}

/// A search goes on until it has seen all files.
void LibraryPickerModel::searchOn() {
    if (!query.value().trimmed().isEmpty() && library->error.value().isEmpty())
        loadMore();
}

void LibraryPickerModel::update() {
    std::vector<LibraryFile> files;
    changes.follow([&] { files = library->files; });
    const auto searched = query.value().trimmed();
    std::vector<Row> list;
    for (const auto& file : files)
        if (file.matches(searched))
            list.push_back(
                {.file = file.id,
                 .name = file.name(),
                 .savedBy = file.savedByDisplayName,
                 .amount = QLocale().formattedDataSize(file.sizeBytes, 1, QLocale::DataSizeSIFormat),
                 .chosen = selection.contains(file.id)});
    canAttach = std::ranges::any_of(list, &Row::chosen);
    rows.set(std::move(list));
}

void LibraryPickerModel::toggle(const QUuid& file) {
    if (!selection.remove(file))
        selection.insert(file);
    update();
}

void LibraryPickerModel::choose(const QUuid& file) {
    selection = {file};
    update();
}

void LibraryPickerModel::loadMore() {
    scope.start([library = library]() -> Task<> { co_await library->load(true); });
}

void LibraryPickerModel::retry() {
    scope.start([library = library]() -> Task<> { co_await library->retry(); });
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
        if (room.value())
            room->draft.imports.add(
                [file, session = library->session] { return FileLibrary::attachment(file, session); });
    }
    if (chosen.isEmpty())
        return false;
    Q_EMIT attached(chosen);
    return true;
}

#include "moc_LibraryPickerModel.cpp"
