#include "FileUploads.h"

#include "APIRequest.h"
#include "ChatTransfer.h"
#include "ConversationRequests.h"
#include "Failure.h"
#include "FailureNotices.h"
#include "NetworkError.h"
#include "Worker.h"

#include <QScopeGuard>

Task<> FileUploads::send(QList<QUrl> files) {
    if (current.value() || files.isEmpty())
        co_return;
    const auto ended = qScopeGuard([this] {
        current = std::nullopt;
        left = 0;
        Q_EMIT done();
    });
    QStringList failures;
    left = files.size();
    for (const auto& file : files) {
        const auto transfer = makeForViews<ChatTransfer>();
        current = Upload{file.fileName(), transfer};
        try {
            if (!file.isLocalFile())
                throw NetworkError(NetworkError::Kind::invalidURL);
            co_await transfer->run(send(file.toLocalFile(), transfer->progress()));
        } catch (const std::exception& failure) {
            if (!session.token())
                throw Interrupted();
            if (transfer->cancelled)
                break;
            failures.append(file.fileName() + " — " + describe(failure));
        }
        --left;
    }
    if (!failures.isEmpty())
        throw NetworkError::serverError(failures.join('\n'));
}

Task<bool> FileUploads::send(QString file, std::function<void(qint64, qint64)> progress) {
    const auto request = co_await inBackground([file, progress = std::move(progress)] {
        const auto type = ConversationRequests::validateUpload(file, true).type;
        return APIRequest("/media/file", HTTPMethod::post, Parameters{{"is_public", "false"}})
            .uploading(file, type.name(), progress);
    });
    co_await session.perform(request);
    co_return true;
}

void FileUploads::end() {
    if (current.value())
        FailureNotices::shared().add(tr("Couldn’t upload all files"),
                                     tr("“%1” and what came after it is missing in Files: %2 in all.")
                                         .arg(current.value()->name)
                                         .arg(left));
    SessionPart::end();
}

#include "moc_FileUploads.cpp"
