#include "ForwardFileModel.h"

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
    const auto attachment = co_await FileLibrary::attachment(*found, files->library->session);
    try {
        sendToChat(*store.value(), chat, Outgoing::split({.files = {attachment}}), wish);
    } catch (const std::exception&) {
        attachment.discardOwnedFile();
        throw;
    }
    Q_EMIT sent();
}

#include "moc_ForwardFileModel.cpp"
