#include "ProgramShutdown.h"

#include "DesktopEntry.h"

#include <QEventLoop>
#include <QGuiApplication>
#include <QProcess>
#include <QScopeGuard>
#include <QSessionManager>
#include <QSocketNotifier>
#include <algorithm>
#include <csignal>
#include <sys/socket.h>
#include <unistd.h>

namespace {

/// Signal handlers may do very little, so they only wake the event loop through these.
int signalSockets[2];

void followSignal(int signal) {
    struct sigaction before;
    // Keep a signal ignored if it was ignored at the start, for example by `nohup`.
    if (sigaction(signal, nullptr, &before) != 0 || before.sa_handler == SIG_IGN)
        return;
    struct sigaction action = {};
    action.sa_flags = SA_RESTART;
    action.sa_handler = [](int) {
        // Kill the program if it hangs.
        alarm(10);
        const char byte = 0;
        [[maybe_unused]] const auto written = write(signalSockets[0], &byte, sizeof byte);
    };
    sigaction(signal, &action, nullptr);
}

} // namespace

ProgramShutdown& ProgramShutdown::shared() {
    static ProgramShutdown end;
    return end;
}

void ProgramShutdown::quitOnSignals() {
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0, signalSockets) == 0) {
        auto* const notifier = new QSocketNotifier(signalSockets[1], QSocketNotifier::Read, qApp);
        QObject::connect(notifier, &QSocketNotifier::activated, notifier, [notifier] {
            notifier->setEnabled(false);
            QCoreApplication::quit();
        });
        for (const int signal : {SIGTERM, SIGINT, SIGHUP})
            followSignal(signal);
    }
    // Prevent the session manager from starting the program at the next login, which is the person's own
    // choice.
    QObject::connect(
        qGuiApp, &QGuiApplication::commitDataRequest, qGuiApp,
        [](QSessionManager& manager) { manager.setRestartHint(QSessionManager::RestartNever); },
        Qt::DirectConnection);
}

void ProgramShutdown::startAgain() {
    startsAgain = true;
    QCoreApplication::quit();
}

void ProgramShutdown::finish() {
    runLastRequests();
    if (startsAgain)
        QProcess::startDetached(DesktopEntry::standard().launcher(), {});
}

void ProgramShutdown::runLastRequests() {
    if (last.empty())
        return;
    QEventLoop loop;
    auto open = last.size();
    TaskScope scope;
    auto longest = Clock::duration::zero();
    for (auto& [task, timeout] : std::exchange(last, {})) {
        longest = std::max(longest, timeout);
        const auto working = scope.start([&, task = std::move(task)]() mutable -> Task<> {
            const auto done = qScopeGuard([&] {
                if (--open == 0)
                    loop.quit();
            });
            co_await std::move(task);
        });
        scope.start([working, timeout]() -> Task<> {
            co_await sleepFor(timeout);
            working.cancel();
        });
    }
    scope.start([&loop, longest]() -> Task<> {
        co_await sleepFor(longest);
        loop.quit();
    });
    loop.exec();
}
