#include "MessageComposerModel.h"

MessageComposerModel::MessageComposerModel() {
    recipient.setBinding([this] { return room.value() ? room->chat.value().name() : QString(); });
    canSend.setBinding([this] { return room.value() && room->saved().canSend(); });
    importing.setBinding([this] { return room.value() && room->fileImports.running; });
    quoted.setBinding(
        [this] { return room.value() ? room->saved().parentId.value_or(QString()) : QString(); });
    attachments.setBinding([this] { return room.value() ? room->saved().files : std::vector<Attachment>(); });
    change = attachments.addNotifier([this] {
        std::vector<File> next;
        for (const auto& file : attachments.value())
            next.push_back({file.id, file.url.fileName(), file.isImage()});
        files.set(std::move(next));
    });
}

void MessageComposerModel::removeQuote() {
    room->chooseQuote(nullptr);
}

void MessageComposerModel::dismissError() {
    room->sendError = QString();
}

void MessageComposerModel::attach(const QList<QUrl>& files) {
    room->fileImports.add(files);
}

void MessageComposerModel::removeFile(const QUuid& file) {
    room->removeAttachment(file);
}

#include "moc_MessageComposerModel.cpp"
