#include "ViewedVideo.h"

#include "MediaCache.h"
#include "MediaItems.h"

ViewedVideo::ViewedVideo() {
    conversation.onChange(this, &ViewedVideo::begin);
    media.onChange(this, &ViewedVideo::begin);
}

ViewedVideo::~ViewedVideo() = default;

void ViewedVideo::begin() {
    if (conversation.value() && !media.value().isMissing() && !running)
        retry();
}

void ViewedVideo::retry() {
    scope.cancelAll();
    failed = false;
    file = QString();
    running = makeSharedDeletedLater<ChatTransfer>();
    transfer = running.get();
    scope.start(load());
}

Task<> ViewedVideo::load() {
    const auto chat = conversation->shared_from_this();
    const auto part = chat->get<MediaItems>().newest(media).part;
    const auto watched = running;
    QString path;
    try {
        path = co_await watched->run(chat->get<MediaCache>().localFile(part, watched.get()));
    } catch (const std::exception&) {
        // The view offers the same actions after all errors.
    }
    if (watched->cancelled) {
        Q_EMIT cancelled();
        co_return;
    }
    file = path;
    failed = path.isEmpty();
}

#include "moc_ViewedVideo.cpp"
