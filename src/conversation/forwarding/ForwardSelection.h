#pragma once

#include "APIRequest.h"
#include "HistoryPage.h"

#include <QSet>

/// Messages of one chat that are passed on to others, in their order.
struct ForwardSelection {
    explicit ForwardSelection(std::vector<SharedMessage> messages);

    /// Names every try to forward them as one, so that the service does it only once.
    QUuid id = QUuid::createUuid();
    std::vector<SharedMessage> messages;

    static constexpr size_t mostCombined = 100;
    /// Chats that messages can be forwarded to as one.
    static constexpr qsizetype mostTargets = 9;

    /// All of them as one message for each chat. Throws when they can't go as one.
    APIRequest combinedRequest(const QSet<QString>& targets) const;
};
