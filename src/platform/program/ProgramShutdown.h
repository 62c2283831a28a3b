#pragma once

#include "Clock.h"

/// Ends the program in the same way for the person, a signal and the desktop's log-out. Everything important
/// is saved in slots of `QCoreApplication::aboutToQuit`. After that, there are a few seconds for the last
/// requests.
class ProgramShutdown {
public:
    static ProgramShutdown& shared();

    /// From now on, SIGTERM, SIGINT and SIGHUP call `QCoreApplication::quit`.
    void quitOnSignals();
    /// Adds a last request, such as telling the service that the person is offline. Call this in slots of
    /// `aboutToQuit`. The request is cancelled after `timeout`.
    void addLastRequest(Task<> work, Clock::duration timeout = 2s) {
        last.push_back({std::move(work), timeout});
    }
    /// Quits the program and starts it again, for example after an update.
    void startAgain();
    /// Runs the last requests. Call this after the program's event loop has ended.
    void finish();

private:
    void runLastRequests();

    struct Work {
        Task<> task;
        Clock::duration timeout;
    };
    std::vector<Work> last;
    bool startsAgain = false;
};
