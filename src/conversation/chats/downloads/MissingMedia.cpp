#include "MissingMedia.h"

#include "ChatEvent.h"
#include "ChatEvents.h"
#include "MediaCache.h"

MissingMedia::MissingMedia(Conversation& room)
    : ChatPart(room) {
    connect(&room.session.get<ChatEvents>(), &ChatEvents::received, this, [this](const ChatEvent& event) {
        if (event.type == u"connected")
            until.clear();
    });
}

bool MissingMedia::has(const QString& key) const {
    const auto found = until.find(key);
    return found != until.end() && Clock::now() < found->second;
}

void MissingMedia::add(const QString& key) {
    until[key] = Clock::now() + MediaCache::patience;
}

void MissingMedia::remove(const QString& key) {
    until.erase(key);
}
