#pragma once

#include "Clock.h"
#include "Observed.h"

#include <QPointer>
#include <QtQml/qqmlregistration.h>

/// What a page of an agent shows of the service, and changes there. It shows only what the service has
/// confirmed: when something has failed there is nothing to show until it is read again.
class VynAccess : public QObject, public std::enable_shared_from_this<VynAccess> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Each page has a kind of its own.")
    DERIVED(bool, loaded)
    /// Something is read or changed. Until it has ended nothing else can be changed.
    DERIVED(bool, busy)
    /// Why there is nothing to show; empty for no reason.
    DERIVED(QString, error)

public:
    /// The page is there now. What it reads ends with it.
    Q_INVOKABLE void open(QObject* page);
    Q_INVOKABLE void retry() { scope.start(refresh()); }

    /// Never fails: see `error`. An older read has nothing to say any longer.
    Task<> refresh();
    /// Reads ahead, for a page that is likely to open.
    Task<> prepare();

protected:
    /// Puts in place what has arrived.
    using Show = std::function<void()>;
    using Work = std::function<Task<Show>()>;

    /// Use `makeForViews`: the tasks hold it, so that a change ends although its page has gone.
    VynAccess();
    virtual Task<Show> load() = 0;
    /// The work gives what holds then. Nothing happens while something else is read or changed.
    void change(Work work);

private:
    Task<> finish(Work work);
    void fail(const std::exception& failure);

    /// Counts the reads.
    int lastRead = 0;
    /// Which of them is awaited; 0 for none.
    ObservedValue<int> reading;
    ObservedValue<bool> writing;
    bool visited = false;
    QPointer<QObject> page;
    std::optional<Clock::time_point> prepared;
    TaskScope scope;
};
