#include "VoiceDraft.h"

#include <gtest/gtest.h>

namespace {

Draft voiceDraft() {
    return {.parentId = "parent", .files = {Attachment{.recordedSeconds = 3.5}}};
}

} // namespace

TEST(VoiceDraft, KeepsAnEditedTranscriptWhileTheRecordingIsShown) {
    const auto draft = voiceDraft();
    const auto recording = draft.files.front();
    EXPECT_FALSE(withKeptTranscript(draft));

    auto text = withTranscript(draft, recording, " See you on Thursday.\n");
    EXPECT_EQ(text.text, "See you on Thursday.");
    EXPECT_TRUE(text.files.empty());
    EXPECT_EQ(text.originalRecording(), recording);
    EXPECT_EQ(text.parentId, draft.parentId);
    EXPECT_EQ(text.requestID, draft.requestID);

    text.text = "See you on Friday, Maya. ";
    text.tokens = {{}};
    text.linkPreview = MessageLink{};
    const auto voice = withRecording(text);
    ASSERT_TRUE(voice);
    EXPECT_EQ(voice->voicePreview(), recording);
    EXPECT_TRUE(voice->tokens.empty());
    EXPECT_FALSE(voice->linkPreview);
    EXPECT_EQ(withKeptTranscript(*voice), text);
}

TEST(VoiceDraft, DoesNotKeepAnEmptyText) {
    auto text = withTranscript(voiceDraft(), voiceDraft().files.front(), "Hello");
    text.text = " \n";
    EXPECT_FALSE(withRecording(text)->voiceAlternative);
}

TEST(VoiceDraft, IgnoresTheTextOfAnotherRecording) {
    auto draft = voiceDraft();
    draft.voiceAlternative =
        VoiceAlternative{VoiceAlternative::Transcript{.recording = QUuid::createUuid(), .text = "Hello"}};
    EXPECT_FALSE(withKeptTranscript(draft));
}

TEST(VoiceDraft, ARecordingDoesNotReplaceFiles) {
    auto draft = withTranscript(voiceDraft(), voiceDraft().files.front(), "Hello");
    draft.files = {Attachment{}};
    EXPECT_FALSE(withRecording(draft));
    EXPECT_FALSE(withRecording(Draft{.text = "Hello"}));
}
