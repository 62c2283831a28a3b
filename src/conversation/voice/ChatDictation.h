#pragma once

#include "ChatMentionDraft.h"

/// The draft as it was when somebody began to speak: the text is for that one and no other.
struct ChatDictation {
    /// Of the draft.
    QString requestID;
    ChatMentionDraft original;

    /// None when the draft has changed since, or nothing was said. Where the caret stands now plays no part.
    std::optional<ChatMentionDraft> inserting(const QString& text, const ChatMentionDraft& draft,
                                              const QString& request) const;
};
