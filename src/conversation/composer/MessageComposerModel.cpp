#include "MessageComposerModel.h"

#include "ChatDraft.h"
#include "ChatLink.h"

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
    link.setBinding([this] {
        if (!room.value())
            return QVariant();
        const auto& draft = room->draft.saved();
        const auto shown =
            ChatLink::of(draft.text, {.selection = draft.linkPreview ? &*draft.linkPreview : nullptr});
        return shown ? QVariant::fromValue(*shown) : QVariant();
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

void MessageComposerModel::removePreview() {
    if (!link.value().isValid())
        return;
    auto draft = room->draft.saved();
    draft.linkPreview = MessageLink{.url = link.value().value<ChatLink>().address, .dismissed = true};
    room->draft.setSaved(std::move(draft));
}

void MessageComposerModel::dismissError() {
    room->draft.error = QString();
}

void MessageComposerModel::leave() {
    if (voice)
        voice->leave();
}

#include "moc_MessageComposerModel.cpp"
