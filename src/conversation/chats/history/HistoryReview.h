#pragma once

#include "Conversation.h"
#include "History.h"

class HistoryPassage;
class HistorySync;

/// Compares older messages that are shown with the service's: they may have changed while the program was
/// away.
class HistoryReview {
public:
    explicit HistoryReview(HistorySync& sync);

    /// From that page on into the past. `changed` are messages that are newer here already.
    void begin(const HistoryPage& page, QSet<QString> changed);
    void cancel();
    bool isRunning() const { return task.isRunning(); }
    /// A message has changed meanwhile: it stays as it is now.
    void noteChange(const QString& id);

private:
    using Messages = std::unordered_map<QString, SharedMessage>;

    Task<> run(History before, HistoryPage page);
    Task<> compare(History before, HistoryPage page, std::shared_ptr<HistoryPassage> passage);
    void apply(const Messages& before, const Messages& after, HistoryPassage* passage);

    HistorySync& sync;
    Conversation& room;
    RunningTask task;
    /// Ids; none while no review runs.
    std::optional<QSet<QString>> liveChanges;
};
