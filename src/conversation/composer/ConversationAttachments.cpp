#include "Conversation.h"

#include <algorithm>

// The files of the draft.

void Conversation::removeAttachment(const QUuid& id) {
    auto draft = saved();
    const auto removed = std::ranges::find(draft.files, id, &Attachment::id);
    if (removed == draft.files.end())
        return;
    const auto file = *removed;
    draft.files.erase(removed);
    if (draft.voiceAlternative) {
        const auto* const transcript =
            std::get_if<VoiceAlternative::Transcript>(&draft.voiceAlternative->form);
        if (transcript && transcript->recording == id)
            draft.voiceAlternative.reset();
    }
    setSaved(std::move(draft));
    file.discardOwnedFile();
    sendError = QString();
}
