#pragma once

#include "Attachment.h"
#include "ChatMentionDraft.h"
#include "Json.h"
#include "MessageLink.h"

#include <variant>

/// The other form of a voice draft: the recording while the transcript is shown, or the transcript while the
/// recording is shown.
struct VoiceAlternative {
    struct Transcript {
        /// The recording that was transcribed.
        QUuid recording;
        QString text;
        std::vector<ChatMentionDraft::Token> tokens;
        std::optional<MessageLink> linkPreview;
        bool operator==(const Transcript&) const = default;
    };

    std::variant<Attachment, Transcript> form;
    bool operator==(const VoiceAlternative&) const = default;
};

template <>
struct JsonCodec<VoiceAlternative> {
    static VoiceAlternative read(const JsonValue& value, Keys keys);
    static QJsonValue write(const VoiceAlternative& value, Keys keys);
};
