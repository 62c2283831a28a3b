#pragma once

#include "Conversation.h"
#include "History.h"

class HistoryPassage;
class HistorySync;

/// Compares the loaded older messages with the service, because they may have changed while the program was
/// offline.
class HistoryReview {
public:
    explicit HistoryReview(HistorySync& sync);

    /// Starts with `page` and continues backwards. `changed` are messages whose loaded version is newer than
    /// the service's response.
    void begin(const HistoryPage& page, QSet<QString> changed);
    void cancel();
    bool isRunning() const { return task.isRunning(); }
    /// The message has changed during the comparison, and keeps its current version.
    void noteChange(const QString& id);

private:
    using Messages = std::unordered_map<QString, SharedMessage>;

    Task<> run(History before, HistoryPage page);
    Task<> compare(History before, HistoryPage page, std::shared_ptr<HistoryPassage> passage);
    void apply(const Messages& before, const Messages& after, HistoryPassage* passage);

    HistorySync& sync;
    Conversation& conversation;
    RunningTask task;
    /// The ids of messages that have changed during the comparison; absent while none is running.
    std::optional<QSet<QString>> liveChanges;
};
