#include "VoiceAlternative.h"

VoiceAlternative JsonCodec<VoiceAlternative>::read(const JsonValue& value, Keys keys) {
    const JsonReader object(value, keys);
    if (object.has("recording") == object.has("transcript"))
        throw JsonFailure({}, "Invalid number of keys found, expected one.");
    if (object.has("recording")) {
        const JsonReader recording(object.value("recording"), keys);
        return {recording.required<Attachment>("_0")};
    }
    const JsonReader transcript(object.value("transcript"), keys);
    return {VoiceAlternative::Transcript{
        .recording = transcript.required<QUuid>("_0"),
        .text = transcript.required<QString>("_1"),
        .tokens = transcript.required<std::vector<ChatMentionDraft::Token>>("_2"),
        .linkPreview = transcript.optional<MessageLink>("_3"),
    }};
}

QJsonValue JsonCodec<VoiceAlternative>::write(const VoiceAlternative& value, Keys keys) {
    JsonWriter inner(keys);
    if (const auto* recording = std::get_if<Attachment>(&value.form)) {
        inner.set("_0", *recording);
        return QJsonObject{{"recording", inner.object}};
    }
    const auto& transcript = std::get<VoiceAlternative::Transcript>(value.form);
    inner.set("_0", transcript.recording);
    inner.set("_1", transcript.text);
    inner.set("_2", transcript.tokens);
    inner.set("_3", transcript.linkPreview);
    return QJsonObject{{"transcript", inner.object}};
}
