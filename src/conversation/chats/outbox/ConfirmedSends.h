#pragma once

#include "History.h"

struct Outgoing;

/// Maps the service's messages to the queued sends that they came from, so that a message stays in place when
/// it is confirmed.
struct ConfirmedSends {
    /// The service may change the case of an id.
    struct AnyCase {
        bool operator()(const QString& one, const QString& other) const {
            return one.compare(other, Qt::CaseInsensitive) < 0;
        }
    };

    /// The ids of the sends, by those of their messages.
    std::map<QString, QString, AnyCase> owners;

    void record(const std::vector<SharedMessage>& messages, const QString& account,
                const std::vector<Outgoing>& pending);
    /// The send that this message has replaced in the transcript.
    std::optional<QString> request(const ChatMessage& message) const;
    bool contains(const QString& send) const { return owners.contains(send); }
    bool operator==(const ConfirmedSends&) const = default;
};
