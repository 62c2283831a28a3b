#pragma once

#include "Delivery.h"

#include <QProperty>

/// Whether the user's newest message in a chat has arrived, and who has read it.
class MessageReceipts {
public:
    QProperty<std::optional<Delivery>> current;

    void reset(const std::optional<Delivery>& delivery);
    /// Merges a fetched receipt. True when something changed.
    bool accept(const Delivery& delivery, const QString& account, bool direct);

    /// Only the reply to the latest request counts.
    int revision = 0;
    /// A request was cut off and must be repeated.
    bool needsRefresh = false;
};
