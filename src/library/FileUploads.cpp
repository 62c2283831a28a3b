#include "FileUploads.h"

#include "APIRequest.h"
#include "ChatTransfer.h"
#include "ConversationRequests.h"
#include "Failure.h"
#include "FailureNotices.h"
#include "NetworkError.h"
#include "PendingWork.h"
#include "Worker.h"

#include <QScopeGuard>

namespace {

/// Reports the files that weren't uploaded because the account was signed out.
void reportMissing(const QString& file, qsizetype count) {
    const auto what = count == 1
                          ? FileUploads::tr("“%1” wasn’t added to Files.").arg(file)
                          : FileUploads::tr("“%1” and the files after it weren’t added to Files: %2 in all.")
                                .arg(file)
                                .arg(count);
    FailureNotices::shared().add(FileUploads::tr("Couldn’t upload all files"), what);
}

} // namespace

Task<> FileUploads::send(QList<QUrl> files) {
    // Use the scope of this object, so that uploads end when the account signs out.
    return session.get<PendingWork>().finish(
        scope, [this, files = std::move(files)] { return sendAll(files); }, tr("Files"),
        PendingWork::Kind::upload);
}

Task<> FileUploads::sendAll(QList<QUrl> files) {
    if (current.value() || files.isEmpty())
        co_return;
    auto left = files.size();
    const auto ended = qScopeGuard([this, &left] {
        if (left > 0)
            reportMissing(current.value()->name, left);
        current = std::nullopt;
        Q_EMIT done();
    });
    QStringList failures;
    for (const auto& file : files) {
        const auto transfer = makeSharedDeletedLater<ChatTransfer>();
        current = Upload{file.fileName(), transfer};
        try {
            if (!file.isLocalFile())
                throw NetworkError(NetworkError::Kind::invalidURL);
            co_await transfer->run(sendOne(file.toLocalFile(), transfer->progress()));
        } catch (const std::exception& failure) {
            if (!session.token())
                throw Interrupted();
            if (transfer->cancelled) {
                left = 0;
                break;
            }
            failures.append(file.fileName() + " — " + describe(failure));
        }
        --left;
    }
    if (!failures.isEmpty())
        throw NetworkError::serverError(failures.join('\n'));
}

Task<bool> FileUploads::sendOne(QString file, std::function<void(qint64, qint64)> progress) {
    const auto request = co_await inBackground([file, progress = std::move(progress)] {
        const auto type = ConversationRequests::validateUpload(file, true).type;
        return APIRequest("/media/file", HTTPMethod::post, Parameters{{"is_public", "false"}})
            .uploading(file, type.name(), progress);
    });
    co_await session.perform(request);
    co_return true;
}

#include "moc_FileUploads.cpp"
