#pragma once

#include "ChatPart.h"
#include "Clock.h"

#include <map>

/// Attachments of a chat that could not be had a moment ago. Their rows come and go with each turn of the
/// wheel, and shall not ask for them each time.
class MissingMedia : public ChatPart {
public:
    explicit MissingMedia(Conversation& room);

    /// By the key of the media.
    bool has(const QString& key) const;
    void add(const QString& key);
    /// Somebody wants it.
    void remove(const QString& key);

private:
    std::map<QString, Clock::time_point> until;
};
