#pragma once

#include "Attachment.h"
#include "ChatMentionDraft.h"
#include "MessageLink.h"
#include "VoiceAlternative.h"

/// What stands in the composer of a chat, kept until it is sent.
struct Draft {
    QString text;
    std::optional<MessageLink> linkPreview;
    std::vector<ChatMentionDraft::Token> tokens;
    /// The message that this replies to.
    std::optional<QString> parentId;
    std::vector<Attachment> files;
    /// The send will carry it, so that the service knows a repeated one again.
    QString requestID = newRequestID();
    std::optional<VoiceAlternative> voiceAlternative;

    bool operator==(const Draft&) const = default;

    bool empty() const;
    bool canSend() const;
    std::optional<Attachment> originalRecording() const;
    /// The recording, when the draft is nothing but one.
    std::optional<Attachment> voicePreview() const;
    /// One line that stands for the draft.
    std::optional<QString> preview() const;

    static QString newRequestID();
    /// For what is cut off a draft: the same draft gives the same ids, however often it is cut.
    QString nextRequestID() const;
};
BOOST_DESCRIBE_STRUCT(Draft, (), (text, linkPreview, tokens, parentId, files, requestID, voiceAlternative))
