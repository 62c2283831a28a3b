#pragma once

#include "ChatPart.h"
#include "Clock.h"

#include <map>
#include <optional>

struct MessagePart;

/// Attachments that recently failed to load. Their rows are created again and again while scrolling, and
/// shouldn't send a request each time.
class FailedDownloads : public ChatPart {
    Q_OBJECT
public:
    explicit FailedDownloads(Conversation& conversation);

    /// Returns whether the attachment failed a moment ago. Returns false if its address has changed since.
    bool has(const MessagePart& media) const;
    void add(const MessagePart& media);
    /// Called when the person asks for the attachment.
    void remove(const MessagePart& media);

Q_SIGNALS:
    /// The connection is back, so downloads that have failed should be tried again.
    void reconnected();

private:
    struct Failure {
        std::optional<QString> address;
        Clock::time_point until;
    };
    /// By media key.
    std::map<QString, Failure> failures;
};
