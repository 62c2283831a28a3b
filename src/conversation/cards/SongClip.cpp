#include "SongClip.h"

void SongClip::begin() {
    scope.start(fetch());
}

Task<> SongClip::fetch() {
    constexpr qint64 maxClipSize = 8 << 20;
    const auto path = folder.filePath("clip");
    try {
        const auto answer = co_await web.send(
            {.url = QUrl(audio), .downloadTo = path, .timeout = 8s, .limit = maxClipSize, .redirects = 0});
        if (answer.status != 200)
            throw TransportFailure(TransportFailure::Reason::cannotLoad);
        file = path;
    } catch (const std::exception&) {
        failed = true;
    }
}

#include "moc_SongClip.cpp"
