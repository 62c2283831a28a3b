#include "FileListModel.h"

#include "DateText.h"
#include "Dates.h"
#include "Desktop.h"
#include "DesktopFailure.h"
#include "FileChooser.h"
#include "FileUploads.h"
#include "FolderCopy.h"
#include "LibraryDownload.h"
#include "LibraryWindowFile.h"
#include "QuickAsk.h"
#include "UserInput.h"

#include <QLocale>
#include <QScopeGuard>

void FileListModel::begin() {
    selected.onChange(this, [this] { current = rows.indexOf(selected); });
    open(store->session);
    const auto& uploads = store->session.get<FileUploads>();
    uploading.setBinding([&uploads] {
        const auto& upload = uploads.current.value();
        return upload ? upload->name : QString();
    });
    transfer.setBinding([&uploads]() -> ChatTransfer* {
        const auto& upload = uploads.current.value();
        return upload ? upload->transfer.get() : nullptr;
    });
    connect(&uploads, &FileUploads::done, this, &FileListModel::refresh);
}

void FileListModel::show(const std::vector<LibraryFile>& files) {
    std::vector<Row> list;
    const auto add = [&](const LibraryFile& file) {
        const auto date = dateFromIso(file.createdAt);
        auto& item = dragged[file.id];
        if (!item)
            item = makeSharedDeletedLater<LibraryWindowFile>(file, library->session);
        list.push_back({.file = file.id.toString(QUuid::WithoutBraces),
                        .name = file.name(),
                        .savedBy = file.savedByDisplayName,
                        .amount = QLocale().formattedDataSize(file.sizeBytes, 1, QLocale::DataSizeSIFormat),
                        .date = date ? dateText(*date, "yMMMd") : QString(),
                        .isPublic = file.isPublic,
                        .manageable = file.canChangeVisibility,
                        .link = file.link(),
                        .dragged = item.get()});
    };
    dates.observe([&] { std::ranges::for_each(files, add); });
    rows.set(std::move(list));
    current = rows.indexOf(selected);
}

void FileListModel::step(int count) {
    if (rows.rowCount() > 0)
        selected = rows.at(std::clamp(current + count, 0, rows.rowCount() - 1)).file;
}

void FileListModel::perform(const QString& file, Task<> (FileListModel::*action)(LibraryFile)) {
    if (const auto found = library->find(QUuid(file)))
        operation.begin([this, found, action] { return run(*found, action); });
}

Task<> FileListModel::run(LibraryFile file, Task<> (FileListModel::*action)(LibraryFile)) {
    busy = file.id.toString(QUuid::WithoutBraces);
    const auto done = qScopeGuard([this] { busy = QString(); });
    co_await (this->*action)(file);
}

void FileListModel::showPreview(const QString& file) {
    perform(file, &FileListModel::fetch);
}

Task<> FileListModel::fetch(LibraryFile file) {
    const UserAction userAction;
    const auto here = co_await FileLibrary::download(file, library->session);
    if (!userAction.isLatest())
        co_return;
    shown = here;
    preview = shown->path();
}

void FileListModel::endPreview() {
    preview = QString();
    shown = nullptr;
}

void FileListModel::download(const QString& file) {
    perform(file, &FileListModel::saveToDownloads);
}

Task<> FileListModel::saveToDownloads(LibraryFile file) {
    const UserAction userAction;
    const auto saved = co_await library->save(file, downloadFolder());
    if (!userAction.isLatest())
        co_return;
    try {
        co_await showInFolder({saved});
    } catch (const DesktopFailure& failure) {
        throw DesktopFailure(
            tr("The file is saved as “%1”, but can’t be shown there. %2").arg(saved, failure.description()));
    }
}

void FileListModel::askVyn(const QString& file) {
    if (const auto found = library->find(QUuid(file)))
        store->session.get<QuickAsk>().open({.library = {*found}}, {});
}

void FileListModel::upload(const QList<QUrl>& files) {
    auto& uploads = library->session.get<FileUploads>();
    if (files.isEmpty() || !library->session.token() || uploads.current.value())
        return;
    Q_EMIT allWanted();
    selected = QString();
    operation.begin([&uploads, files] { return uploads.send(files); });
}

void FileListModel::choose() {
    if (!operation.running && !choosing)
        choosing = scope.start(chooseFiles());
}

Task<> FileListModel::chooseFiles() {
    try {
        upload(co_await ::chooseFiles(
            {.kind = FileChoice::Kind::files, .title = tr("Upload Files"), .button = tr("Upload")}));
    } catch (const std::exception& failure) {
        operation.error = describe(failure);
    }
}

#include "moc_FileListModel.cpp"
