#include "MessageComposerModel.h"

#include "ChatDraft.h"
#include "ChatLink.h"

MessageComposerModel::MessageComposerModel() {
    // The views read these properties before all inputs have been set.
    voice.setBinding([this] { return conversation.value() ? &conversation->get<ChatVoice>() : nullptr; });
    recorder.setBinding(
        [this] { return voice && voice->replacesComposer(*this) ? voice->recorder.value() : nullptr; });
}

MessageComposerModel::~MessageComposerModel() {
    if (voice)
        voice->removeComposer(*this);
}

void MessageComposerModel::begin() {
    recipient.setBinding([this] { return conversation->chat.value().name(); });
    canSend.setBinding([this] { return conversation->draft.saved().canSend(); });
    quoted.setBinding([this] { return conversation->draft.saved().parentId.value_or(QString()); });
    error.setBinding([this] { return conversation->draft.error.value(); });
    recording.setBinding([this] {
        const auto only = conversation->draft.saved().voicePreview();
        return only ? only->url.toLocalFile() : QString();
    });
    link.setBinding([this] {
        const auto& draft = conversation->draft.saved();
        const auto shown =
            ChatLink::of(draft.text, {.selection = draft.linkPreview ? &*draft.linkPreview : nullptr});
        return shown ? QVariant::fromValue(*shown) : QVariant();
    });
    seen.onChange(this, &MessageComposerModel::updateVisibility);
    updateVisibility();
}

void MessageComposerModel::removeQuote() {
    conversation->draft.chooseQuote(nullptr);
}

void MessageComposerModel::removeRecording() {
    if (const auto only = conversation->draft.saved().voicePreview())
        conversation->draft.removeAttachment(only->id);
}

void MessageComposerModel::removePreview() {
    if (!link.value().isValid())
        return;
    auto draft = conversation->draft.saved();
    draft.linkPreview = MessageLink{.url = link.value().value<ChatLink>().address, .dismissed = true};
    conversation->draft.setSaved(std::move(draft));
}

void MessageComposerModel::dismissError() {
    conversation->draft.error = QString();
}

void MessageComposerModel::record() {
    voice->record(this);
}

void MessageComposerModel::dictate() {
    voice->dictate(this);
}

void MessageComposerModel::updateVisibility() {
    if (seen)
        voice->addComposer(*this);
    else
        voice->removeComposer(*this);
}

#include "moc_MessageComposerModel.cpp"
