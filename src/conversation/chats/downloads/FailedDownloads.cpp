#include "FailedDownloads.h"

#include "ChatEvent.h"
#include "ChatEvents.h"
#include "MediaCache.h"
#include "MessagePart.h"

FailedDownloads::FailedDownloads(Conversation& conversation)
    : ChatPart(conversation) {
    connect(&conversation.session.get<ChatEvents>(), &ChatEvents::received, this,
            [this](const ChatEvent& event) {
                if (event.type != u"connected")
                    return;
                failures.clear();
                Q_EMIT reconnected();
            });
}

bool FailedDownloads::has(const MessagePart& media) const {
    const auto found = failures.find(media.mediaKey());
    return found != failures.end() && found->second.address == media.url &&
           Clock::now() < found->second.until;
}

void FailedDownloads::add(const MessagePart& media) {
    failures[media.mediaKey()] = {.address = media.url, .until = Clock::now() + MediaCache::timeout};
}

void FailedDownloads::remove(const MessagePart& media) {
    failures.erase(media.mediaKey());
}

#include "moc_FailedDownloads.cpp"
