#pragma once

#include "Session.h"

#include <QProperty>

/// What the person has begun ends, also when the page with the button has closed. Who waits for it hears what
/// went wrong; once they have gone, the person is told wherever they are.
class BegunWork : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;
    using Work = std::function<Task<>()>;

    enum class Kind {
        change,
        /// It takes its time, and changes nothing that pages read.
        upload
    };

    Task<> finish(Work work) { return finish(scope, std::move(work), {}); }
    /// The same for another part, whose scope it runs in. `about` names what it is about.
    Task<> finish(TaskScope& scope, Work work, QString about, Kind kind = Kind::change);

    /// Something is being done at the service as long as this is held.
    std::shared_ptr<const void> begin(Kind kind = Kind::change);
    /// Goes on when all that has ended, or takes too long: before the session ends.
    Task<> ended() { return ended(all); }
    /// The same for changes alone: for whoever reads what may just have been changed.
    Task<> changesEnded() { return ended(changes); }

private:
    void count(Kind kind, int number);
    Task<> ended(QProperty<int>& open);

    QProperty<int> changes;
    QProperty<int> all;
};
