#pragma once

#include "MacSession.h"

#include <QProperty>

/// What the person has begun ends, also when the page with the button has closed. Who waits for it hears what
/// went wrong; once they have gone, the person is told wherever they are.
class BegunWork : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;
    using Work = std::function<Task<>()>;

    Task<> finish(Work work) { return finish(scope, std::move(work), {}); }
    /// The same for another part, whose scope it runs in. `about` names what it is about.
    Task<> finish(TaskScope& scope, Work work, QString about);

    /// Something changes at the service as long as this is held.
    std::shared_ptr<const void> begin();
    /// Goes on when all that has ended, or takes too long: for whoever reads what may just have been changed,
    /// and before the session ends.
    Task<> ended();

private:
    QProperty<int> open;
};
