#include "MessageFeature.h"

extern const MessageFeature reactionFeature, replyFeature, askFeature, forwardFeature, wordsFeature,
    translationFeature, reminderFeature, pinFeature, saveFeature, stickerFeature, feedbackFeature,
    profileFeature, readerFeature, selectFeature, invitationFeature, decisionFeature, historyFeature,
    cardFeature, artifactFeature, attachmentFeature;

std::span<const MessageFeature* const> messageFeatures() {
    static constexpr const MessageFeature* features[] = {
        &reactionFeature,    &replyFeature,    &askFeature,    &forwardFeature,  &wordsFeature,
        &translationFeature, &reminderFeature, &pinFeature,    &saveFeature,     &stickerFeature,
        &feedbackFeature,    &profileFeature,  &readerFeature, &selectFeature,   &invitationFeature,
        &decisionFeature,    &historyFeature,  &cardFeature,   &artifactFeature, &attachmentFeature};
    return features;
}
