#pragma once

#include "ChatMentionDraft.h"

/// The draft as it was when the dictation began. The text is only inserted into this draft.
struct ChatDictation {
    /// The `requestID` of the draft.
    QString requestID;
    ChatMentionDraft original;

    /// Returns nothing if the draft has changed in the meantime, or if nothing was said. The current position
    /// of the caret doesn't matter.
    std::optional<ChatMentionDraft> inserting(const QString& text, const ChatMentionDraft& draft,
                                              const QString& request) const;
};
