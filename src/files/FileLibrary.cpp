#include "FileLibrary.h"

#include "APIRequest.h"
#include "NewAttachment.h"

#include <QScopeGuard>
#include <QTemporaryDir>

Task<> FileLibrary::load(bool older) {
    if (loading || (older && !cursor))
        co_return;
    loading = true;
    const auto done = qScopeGuard([this] {
        loading = false;
        completedLoads = completedLoads + 1;
    });
    const auto query = older ? std::optional(Parameters{{"cursor", *cursor}}) : std::nullopt;
    try {
        accept(co_await session.read<LibraryPage>(APIRequest("/media/library", HTTPMethod::get, query)),
               older);
    } catch (const std::exception&) {
        failedOnOlder = older;
        error = tr("Couldn’t load files.");
    }
}

void FileLibrary::accept(LibraryPage page, bool older) {
    auto list = older ? files.value() : std::vector<LibraryFile>();
    for (auto& file : page.items)
        if (std::ranges::find(list, file.id, &LibraryFile::id) == list.end())
            list.push_back(std::move(file));
    files = std::move(list);
    // The same place again would never come to an end.
    cursor = older && page.nextCursor == cursor ? std::nullopt : page.nextCursor;
    hasMore = cursor.has_value();
    error = QString();
}

Task<Attachment> FileLibrary::attachment(LibraryFile file, MacSession session) {
    const QTemporaryDir folder;
    APIRequest request(file.path(), HTTPMethod::get);
    request.downloadTo = folder.filePath(file.name());
    co_await session.perform(request);
    co_return co_await NewAttachment::copy(QUrl::fromLocalFile(request.downloadTo), file.contentType);
}

#include "moc_FileLibrary.cpp"
