#include "ForwardFileModel.h"

#include "BegunWork.h"
#include "NetworkError.h"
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
    const Wish wish;
    if (!found)
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto session = store->session;
    co_await session.get<BegunWork>().finish([session, chat, wish, file = *found]() -> Task<> {
        const auto attachment = co_await FileLibrary::attachment(file, session);
        try {
            sendToChat(session.get<ChatStore>(), chat, Outgoing::split({.files = {attachment}}), wish);
        } catch (const std::exception&) {
            attachment.discardOwnedFile();
            throw;
        }
    });
    Q_EMIT sent();
}

#include "moc_ForwardFileModel.cpp"
