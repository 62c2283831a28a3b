#pragma once

#include "Clock.h"
#include "CoalescedReload.h"
#include "Observed.h"

#include <QPointer>
#include <QtQml/qqmlregistration.h>

/// Base class for the data of an agent's page: loads it from the service and changes it. Only shows what the
/// service has confirmed, so after an error, the data has to be loaded again.
class VynAccess : public QObject, public std::enable_shared_from_this<VynAccess> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Each page has a kind of its own.")
    DERIVED(bool, loaded)
    /// Whether data is being loaded or changed. Meanwhile, nothing else can be changed.
    DERIVED(bool, busy)
    /// The error message of the last load or change, or empty.
    DERIVED(QString, error)

public:
    /// Call this when a page opens. Loads the data, unless it was prepared just before. Deleting the page
    /// cancels the load.
    Q_INVOKABLE void open(QObject* page);
    Q_INVOKABLE void retry() { scope.start(refresh()); }

    /// Loads the data. Sets `error` instead of throwing. The results of earlier loads are ignored.
    Task<> refresh();
    /// Loads the data in advance, for a page that will probably open soon.
    Task<> prepare();
    /// Call this when the data may have changed at the service.
    void expectChange() { reloads.expect(); }
    /// Reloads the data if it may have changed, while the page stays usable.
    void catchUp();

protected:
    /// Applies loaded data to the properties.
    using Show = std::function<void()>;
    using Work = std::function<Task<Show>()>;

    /// Use `makeSharedDeletedLater`: tasks keep the object alive, so that a change completes even if its page
    /// has closed.
    VynAccess();
    virtual Task<Show> load() = 0;
    /// Runs `work`, which changes something and returns how to show it. Does nothing while `busy`.
    void change(Work work);

private:
    Task<> reloadQuietly();
    Task<> finish(Work work);
    void fail(const std::exception& failure);

    CoalescedReload reloads{[this] { return reloadQuietly(); }};
    /// The number of the latest load or change.
    int lastRead = 0;
    /// The number of the load that is running, or 0.
    ObservedValue<int> reading;
    ObservedValue<bool> writing;
    bool visited = false;
    QPointer<QObject> page;
    std::optional<Clock::time_point> prepared;
    TaskScope scope;
};
