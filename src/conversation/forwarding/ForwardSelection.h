#pragma once

#include "APIRequest.h"
#include "HistoryPage.h"

#include <QSet>

/// Messages of one chat that are being forwarded, in their order.
struct ForwardSelection {
    explicit ForwardSelection(std::vector<SharedMessage> messages);

    /// Identifies all attempts to forward the messages as one, so that the service only does it once.
    QUuid id = QUuid::createUuid();
    std::vector<SharedMessage> messages;

    static constexpr size_t maxCombined = 100;
    /// The maximum number of chats to which messages can be forwarded as one.
    static constexpr qsizetype maxTargets = 9;

    /// The request that sends all messages as one to each chat. Throws if they can't be combined.
    APIRequest combinedRequest(const QSet<QString>& targets) const;
};
