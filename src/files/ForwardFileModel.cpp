#include "ForwardFileModel.h"

#include "NetworkError.h"
#include "SendToChat.h"

void ForwardFileModel::begin() {
    if (const auto found = files->library->find(QUuid(file.value())))
        name = found->name();
}

void ForwardFileModel::send(const QString& chat) {
    sending.begin([this, chat] { return sendCopy(chat); });
}

Task<> ForwardFileModel::sendCopy(QString chat) {
    const Wish wish;
    const auto library = files->library;
    const auto found = library->find(QUuid(file.value()));
    if (!found)
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto attachment = co_await FileLibrary::attachment(*found, library->session);
    try {
        sendToChat(*store.value(), chat, Outgoing::split({.files = {attachment}}), wish);
    } catch (const std::exception&) {
        attachment.discardOwnedFile();
        throw;
    }
    Q_EMIT sent();
}

#include "moc_ForwardFileModel.cpp"
