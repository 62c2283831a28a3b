#pragma once

#include "History.h"

struct Outgoing;

/// Which message of the service came from which queued send, so that a bubble stays in place when it is
/// confirmed.
struct ConfirmedSends {
    /// Message ids by the ids of sends.
    std::map<QString, QString> owners;

    void record(const std::vector<SharedMessage>& messages, const QString& account,
                const std::vector<Outgoing>& pending);
    bool operator==(const ConfirmedSends&) const = default;
};
