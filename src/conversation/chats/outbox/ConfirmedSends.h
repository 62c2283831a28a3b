#pragma once

#include "History.h"

struct Outgoing;

/// Which message of the service came from which queued send, so that a bubble stays in place when it is
/// confirmed.
struct ConfirmedSends {
    /// The service may write an id in other letters.
    struct AnyCase {
        bool operator()(const QString& one, const QString& other) const {
            return one.compare(other, Qt::CaseInsensitive) < 0;
        }
    };

    /// Message ids by the ids of sends.
    std::map<QString, QString, AnyCase> owners;

    void record(const std::vector<SharedMessage>& messages, const QString& account,
                const std::vector<Outgoing>& pending);
    /// The send whose row the message has taken over.
    std::optional<QString> request(const ChatMessage& message) const;
    bool contains(const QString& send) const { return owners.contains(send); }
    bool operator==(const ConfirmedSends&) const = default;
};
