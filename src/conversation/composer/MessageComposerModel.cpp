#include "MessageComposerModel.h"

#include "ChatDraft.h"

MessageComposerModel::MessageComposerModel() {
    recipient.setBinding([this] { return room.value() ? room->chat.value().name() : QString(); });
    canSend.setBinding([this] { return room.value() && room->draft.saved().canSend(); });
    quoted.setBinding(
        [this] { return room.value() ? room->draft.saved().parentId.value_or(QString()) : QString(); });
    error.setBinding([this] { return room.value() ? room->draft.error.value() : QString(); });
    recording.setBinding([this] {
        const auto only = room.value() ? room->draft.saved().voicePreview() : std::nullopt;
        return only ? only->url.toLocalFile() : QString();
    });
    change = room.addNotifier([this] { voice = &room->get<ChatVoice>(); });
}

MessageComposerModel::~MessageComposerModel() {
    leave();
}

void MessageComposerModel::removeQuote() {
    room->draft.chooseQuote(nullptr);
}

void MessageComposerModel::removeRecording() {
    if (const auto only = room->draft.saved().voicePreview())
        room->draft.removeAttachment(only->id);
}

void MessageComposerModel::dismissError() {
    room->draft.error = QString();
}

void MessageComposerModel::leave() {
    if (voice)
        voice->leave();
}

#include "moc_MessageComposerModel.cpp"
