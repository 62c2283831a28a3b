#pragma once

#include "HistoryPage.h"
#include "Task.h"

#include <QSet>
#include <QUuid>
#include <functional>

class RecentChats;

/// How far one chat's history agrees with the service: what is being loaded, what changed meanwhile, and what
/// has to be asked again.
class HistorySync {
public:
    /// A change that arrived while a page was on its way.
    struct Change {
        /// The message as recalled; none when it was removed.
        std::optional<ChatMessage> recalled;
    };

    HistorySync(std::shared_ptr<RecentChats> cache, QString room);

    /// What was read from the disk no longer describes the chat.
    void discardSnapshot();
    void cancelLookup() { callLookup.cancel(); }

    const std::shared_ptr<RecentChats> cache;
    const QString room;

    bool needsRecheck = false;
    bool pendingRefresh = false;
    bool needsRecovery = false;
    RunningTask callLookup;
    /// Tokens of the messages that are being read again: only the latest read counts.
    std::map<QString, QUuid> messageRequests;
    std::map<QString, Change> changesDuringLoad;
    /// Messages whose reading was cut off.
    QSet<QString> interruptedMessages;
    /// Ids that changed while cached rows are reviewed; none at other times.
    std::optional<QSet<QString>> liveChangesDuringReview;
    /// Asks the store to try again later.
    std::function<void()> refreshInterrupted;
};
