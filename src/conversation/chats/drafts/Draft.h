#pragma once

#include "Attachment.h"
#include "ChatMentionDraft.h"
#include "MessageLink.h"
#include "VoiceAlternative.h"

/// The content of a chat's composer, saved until it is sent.
struct Draft {
    QString text;
    std::optional<MessageLink> linkPreview;
    std::vector<ChatMentionDraft::Token> tokens;
    /// The id of the message that this replies to.
    std::optional<QString> parentId;
    std::vector<Attachment> files;
    /// Sent with the message, so that the service can detect duplicates.
    QString requestID = newRequestID();
    std::optional<VoiceAlternative> voiceAlternative;
    /// The title of the chat. Only set on the disk, for chats that the service no longer lists.
    std::optional<QString> chatTitle;

    bool operator==(const Draft&) const = default;

    bool empty() const;
    bool canSend() const;
    std::optional<Attachment> originalRecording() const;
    /// The recording, if the draft contains nothing else.
    std::optional<Attachment> voicePreview() const;
    /// A single line of text that represents the draft.
    std::optional<QString> preview() const;

    static QString newRequestID();
    /// The id for the next message if the draft is split into several. It depends only on `requestID`, so
    /// splitting the draft again gives the same ids.
    QString nextRequestID() const;
};
BOOST_DESCRIBE_STRUCT(Draft, (),
                      (text, linkPreview, tokens, parentId, files, requestID, voiceAlternative, chatTitle))
