#include "VoiceDraft.h"

namespace {

Draft textDraft(const Draft& draft, const Attachment& recording) {
    return {.parentId = draft.parentId,
            .requestID = draft.requestID,
            .voiceAlternative = VoiceAlternative{recording}};
}

} // namespace

std::optional<Draft> withKeptTranscript(const Draft& draft) {
    const auto recording = draft.voicePreview();
    const auto* kept = draft.voiceAlternative
                           ? std::get_if<VoiceAlternative::Transcript>(&draft.voiceAlternative->form)
                           : nullptr;
    if (!recording || !kept || kept->recording != recording->id)
        return {};
    auto result = textDraft(draft, *recording);
    result.text = kept->text;
    result.tokens = kept->tokens;
    result.linkPreview = kept->linkPreview;
    return result;
}

Draft withTranscript(const Draft& draft, const Attachment& recording, const QString& text) {
    auto result = textDraft(draft, recording);
    result.text = text.trimmed();
    return result;
}

std::optional<Draft> withRecording(const Draft& draft) {
    const auto recording = draft.originalRecording();
    if (!recording || !draft.files.empty())
        return {};
    Draft result{.parentId = draft.parentId, .files = {*recording}, .requestID = draft.requestID};
    if (!draft.text.trimmed().isEmpty())
        result.voiceAlternative = VoiceAlternative{VoiceAlternative::Transcript{
            .recording = recording->id,
            .text = draft.text,
            .tokens = draft.tokens,
            .linkPreview = draft.linkPreview,
        }};
    return result;
}
