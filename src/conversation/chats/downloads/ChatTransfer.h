#pragma once

#include "Observed.h"
#include "SharedPromise.h"
#include "SleepInhibitor.h"

#include <QScopeGuard>
#include <QtQml/qqmlregistration.h>
#include <functional>

/// An upload or download that a person can watch and cancel.
class ChatTransfer : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Whoever transfers makes it.")

    /// -1 until there is a first report.
    DERIVED(int, percent)
    DERIVED(bool, cancelled)

public:
    ChatTransfer();
    ~ChatTransfer() override;

    Q_INVOKABLE void cancel();
    /// The callback for the code that transfers the data. It may be called after this object has been
    /// deleted.
    std::function<void(qint64 done, qint64 total)> progress();

    /// Throws `Interrupted` if the transfer was cancelled, even if the work had already finished.
    template <class T>
    Task<T> run(Task<T> work) {
        if (cancelled)
            throw Interrupted();
        const SleepInhibitor awake(tr("Transferring a file"), SleepInhibitor::Need::computer);
        const SharedTask<T> running(std::move(work));
        stop = [running] { running.cancel(); };
        const auto done = qScopeGuard([this] { stop = nullptr; });
        auto result = co_await running.value();
        if (cancelled)
            throw Interrupted();
        co_return result;
    }

private:
    std::function<void()> stop;
};
