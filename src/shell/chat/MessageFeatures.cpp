#include "MessageFeature.h"

// Declares a feature in the list itself, so that it has to be named only once.
#define FEATURE(name)                                                                                        \
    [] {                                                                                                     \
        extern const MessageFeature name;                                                                    \
        return &name;                                                                                        \
    }()

std::span<const MessageFeature* const> messageFeatures() {
    static const MessageFeature* const features[] = {
        FEATURE(transcriptFeature),  FEATURE(tickleFeature),     FEATURE(activityFeature),
        FEATURE(creditFeature),      FEATURE(reactionFeature),   FEATURE(replyFeature),
        FEATURE(askFeature),         FEATURE(forwardFeature),    FEATURE(wordsFeature),
        FEATURE(translationFeature), FEATURE(reminderFeature),   FEATURE(pinFeature),
        FEATURE(saveFeature),        FEATURE(stickerFeature),    FEATURE(feedbackFeature),
        FEATURE(profileFeature),     FEATURE(readerFeature),     FEATURE(selectFeature),
        FEATURE(locationFeature),    FEATURE(invitationFeature), FEATURE(decisionFeature),
        FEATURE(historyFeature),     FEATURE(linkFeature),       FEATURE(cardFeature),
        FEATURE(artifactFeature),    FEATURE(attachmentFeature), FEATURE(postFeature),
    };
    return features;
}
