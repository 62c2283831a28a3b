#include "FileLibrary.h"

#include "APIRequest.h"
#include "FolderCopy.h"
#include "LibraryDownload.h"
#include "NetworkError.h"
#include "NewAttachment.h"

#include <QFile>
#include <QScopeGuard>

std::optional<LibraryFile> FileLibrary::find(const QUuid& id) const {
    const auto& all = files.value();
    const auto found = std::ranges::find(all, id, &LibraryFile::id);
    return found == all.end() ? std::nullopt : std::optional(*found);
}

Task<> FileLibrary::load(bool older) {
    if (!loading && (!older || cursor))
        co_await read(older);
}

/// Loads a page, even if another load is running, whose result is then ignored.
Task<> FileLibrary::read(bool older) {
    const int number = ++newest;
    loading = true;
    const auto done = qScopeGuard([this, number] {
        if (number != newest)
            return;
        loading = false;
        completedLoads = completedLoads + 1;
    });
    const auto asked = older ? cursor : std::nullopt;
    const auto query = asked ? std::optional(Parameters{{"cursor", *asked}}) : std::nullopt;
    try {
        auto page = co_await session.read<LibraryPage>(APIRequest("/media/library", HTTPMethod::get, query));
        if (number == newest)
            accept(std::move(page), asked);
    } catch (const std::exception&) {
        if (number != newest)
            co_return;
        failedOnOlder = older;
        error = tr("Couldn’t load files.");
    }
}

void FileLibrary::accept(LibraryPage page, const std::optional<QString>& asked) {
    auto list = asked ? files.value() : std::vector<LibraryFile>();
    QSet<QUuid> known;
    for (const auto& file : list)
        known.insert(file.id);
    for (auto& file : page.items)
        if (!known.contains(file.id)) {
            known.insert(file.id);
            list.push_back(std::move(file));
        }
    files = std::move(list);
    if (!asked)
        passed.clear();
    else
        passed.insert(*asked);
    cursor = page.nextCursor && passed.contains(*page.nextCursor) ? std::nullopt : page.nextCursor;
    hasMore = cursor.has_value();
    error = QString();
}

Task<std::shared_ptr<LibraryDownload>> FileLibrary::download(LibraryFile file, Session session) {
    auto copy = std::make_shared<LibraryDownload>(file);
    APIRequest request(file.path(), HTTPMethod::get);
    request.downloadTo = copy->path();
    co_await session.perform(request);
    co_return copy;
}

Task<QString> FileLibrary::save(LibraryFile file, QString folder) {
    const auto copy = co_await download(file, session);
    const auto saved = co_await copyToFolder(copy->path(), folder, file.name());
    if (!session.token()) {
        QFile::remove(saved);
        throw Interrupted();
    }
    co_return saved;
}

Task<Attachment> FileLibrary::attachment(LibraryFile file, Session session) {
    const auto copy = co_await download(file, session);
    co_return co_await NewAttachment::copy(QUrl::fromLocalFile(copy->path()), file.contentType);
}

Task<> FileLibrary::refreshLinkAccess(QUuid file) {
    const auto known = find(file);
    if (!known)
        throw NetworkError(NetworkError::Kind::unavailable);
    apply(co_await session.read<FileVisibility>(APIRequest(known->path() + "/info", HTTPMethod::get)), file);
}

Task<> FileLibrary::setLinkAccess(bool isPublic, QUuid file) {
    const auto known = find(file);
    if (loading || !known || !known->canChangeVisibility)
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto answer = co_await session.read<FileVisibility>(
        APIRequest(known->path(), HTTPMethod::patch).json({{"is_public", isPublic}}));
    if (answer.isPublic != isPublic)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    apply(answer, file);
}

void FileLibrary::apply(const FileVisibility& visibility, const QUuid& file) {
    auto list = files.value();
    const auto found = std::ranges::find(list, file, &LibraryFile::id);
    if (visibility.id != file || !visibility.canChangeVisibility || found == list.end())
        throw NetworkError(NetworkError::Kind::invalidResponse);
    found->isPublic = visibility.isPublic;
    found->shareUrl = visibility.isPublic ? visibility.shareUrl : std::nullopt;
    files = std::move(list);
}

#include "moc_FileLibrary.cpp"
