#include "Outgoing.h"

bool Outgoing::canMoveToComposer() const {
    return error && !retryable && !accepted && !askingVyn && !copy && !stickerId && !quotedPost;
}

void Outgoing::cleanUp() const {
    for (const auto& file : draft.files)
        file.discardOwnedFile();
    if (const auto recording = draft.originalRecording())
        recording->discardOwnedFile();
}
