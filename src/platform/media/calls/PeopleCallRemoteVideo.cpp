#include "PeopleCallRemoteVideo.h"

void PeopleCallRemoteVideo::show(QImage picture) {
    newest = std::move(picture);
    shown = Clock::now();
    if (newest.isNull()) {
        expiry.reset();
        hasFrames = false;
    } else if (!hasFrames) {
        hasFrames = true;
        expiry = scope.start(expire());
    }
    Q_EMIT pictureChanged();
}

Task<> PeopleCallRemoteVideo::expire() {
    while (Clock::now() < shown + 1500ms)
        co_await sleepUntil(shown + 1500ms);
    hasFrames = false;
}

#include "moc_PeopleCallRemoteVideo.cpp"
