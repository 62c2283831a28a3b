#pragma once

#include "Clock.h"

/// The one road on which the program ends, whether the person, a signal or the desktop's log-out asks for it.
/// First comes `QCoreApplication::aboutToQuit`: what matters is on the disk when that has returned. Then
/// there are some seconds for what the service still has to hear.
class ProgramEnd {
public:
    static ProgramEnd& shared();

    /// From now on signals end the program by `QCoreApplication::quit`, as the person and the log-out do.
    void followSignals();
    /// Last work, such as telling the service that the person has gone. For slots of `aboutToQuit`.
    /// The program ends without it once it takes longer than `patience`.
    void tell(Task<> work, Clock::duration patience = 2s) { last.push_back({std::move(work), patience}); }
    /// Ends the program, and starts the one that has taken its place on the disk.
    void startAgain();
    /// Does that work. To be called when the program's event loop has ended.
    void finish();

private:
    void doLastWork();

    struct Work {
        Task<> task;
        Clock::duration patience;
    };
    std::vector<Work> last;
    bool startsAgain = false;
};
