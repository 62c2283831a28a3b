#pragma once

#include "ChatPart.h"
#include "Clock.h"

#include <map>
#include <optional>

struct MessagePart;

/// Attachments of a chat that could not be had a moment ago. Their rows come and go with each turn of the
/// wheel, and shall not ask for them each time.
class MissingMedia : public ChatPart {
public:
    explicit MissingMedia(Conversation& room);

    /// At another address it may be had.
    bool has(const MessagePart& media) const;
    void add(const MessagePart& media);
    /// Somebody wants it.
    void remove(const MessagePart& media);

private:
    struct Failure {
        std::optional<QString> address;
        Clock::time_point until;
    };
    /// By the key of the media.
    std::map<QString, Failure> failures;
};
