#include "MessageComposerModel.h"

#include "ChatDraft.h"

MessageComposerModel::MessageComposerModel() {
    recipient.setBinding([this] { return room.value() ? room->chat.value().name() : QString(); });
    canSend.setBinding([this] { return room.value() && room->draft.saved().canSend(); });
    importing.setBinding([this] { return room.value() && room->draft.imports.running; });
    quoted.setBinding(
        [this] { return room.value() ? room->draft.saved().parentId.value_or(QString()) : QString(); });
    error.setBinding([this] { return room.value() ? room->draft.error.value() : QString(); });
    attachments.setBinding(
        [this] { return room.value() ? room->draft.saved().files : std::vector<Attachment>(); });
    change = attachments.addNotifier([this] {
        std::vector<File> next;
        for (const auto& file : attachments.value())
            next.push_back({file.id, file.url.fileName(), file.isImage()});
        files.set(std::move(next));
    });
}

void MessageComposerModel::removeQuote() {
    room->draft.chooseQuote(nullptr);
}

void MessageComposerModel::dismissError() {
    room->draft.error = QString();
}

void MessageComposerModel::attach(const QList<QUrl>& files) {
    room->draft.imports.add(files);
}

void MessageComposerModel::removeFile(const QUuid& file) {
    room->draft.removeAttachment(file);
}

#include "moc_MessageComposerModel.cpp"
