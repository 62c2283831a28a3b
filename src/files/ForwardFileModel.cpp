#include "ForwardFileModel.h"

#include "NetworkError.h"
#include "PendingWork.h"
#include "SendToChat.h"

void ForwardFileModel::begin() {
    found = files->library->find(QUuid(file.value()));
    if (found)
        name = found->name();
}

void ForwardFileModel::send(const QString& chat) {
    sending.begin([this, chat] { return sendCopy(chat); });
}

Task<> ForwardFileModel::sendCopy(QString chat) {
    const UserAction userAction;
    if (!found)
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto session = store->session;
    co_await session.get<PendingWork>().finish([session, chat, userAction, file = *found]() -> Task<> {
        const auto attachment = co_await FileLibrary::attachment(file, session);
        try {
            sendToChat(session.get<ChatStore>(), chat, Outgoing::split({.files = {attachment}}), userAction);
        } catch (const std::exception&) {
            attachment.discardOwnedFile();
            throw;
        }
    });
    Q_EMIT sent();
}

#include "moc_ForwardFileModel.cpp"
