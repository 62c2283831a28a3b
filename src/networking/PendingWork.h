#pragma once

#include "Session.h"

#include <QProperty>

/// Runs work that the person has started to its end, even if its page has been closed. A page that is still
/// waiting gets the error; otherwise, `FailureReporter` shows it in the window in use.
class PendingWork : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;
    using Work = std::function<Task<>()>;

    enum class Kind {
        change,
        /// Takes long, and changes nothing that pages load.
        upload
    };

    Task<> finish(Work work) { return finish(scope, std::move(work), {}); }
    /// Runs the work in the scope of another part. `about` names the chat or object for the error message.
    Task<> finish(TaskScope& scope, Work work, QString about, Kind kind = Kind::change);

    /// Counts as running work until the returned handle is deleted.
    std::shared_ptr<const void> begin(Kind kind = Kind::change);
    /// Waits until all of this work has finished, or takes too long. To be called before the session ends.
    Task<> ended() { return ended(all); }
    /// Waits for changes only. To be called before loading what they may have changed.
    Task<> changesEnded() { return ended(changes); }

private:
    void count(Kind kind, int number);
    Task<> ended(QProperty<int>& open);

    QProperty<int> changes;
    QProperty<int> all;
};
