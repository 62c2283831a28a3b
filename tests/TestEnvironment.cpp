#include "TestEnvironment.h"

#include <QByteArray>
#include <chrono>
#include <sys/syscall.h>
#include <sys/time.h>
#include <sys/timerfd.h>
#include <time.h>
#include <unistd.h>

using namespace std::chrono;

void useTestEnvironment(char** arguments) {
    if (qgetenv("LC_ALL") == "C.UTF-8" && qgetenv("TZ") == "UTC" && !qEnvironmentVariableIsSet("LANGUAGE"))
        return;
    qputenv("LC_ALL", "C.UTF-8");
    qputenv("TZ", "UTC");
    qunsetenv("LANGUAGE");
    // Restart the program, because Qt reads the language before `main`, while it initializes global objects.
    execv("/proc/self/exe", arguments);
}

// Qt gets the date from this function, so this changes it for the program, the local service, the views and
// the tests.
extern "C" int gettimeofday(timeval* now, void*) noexcept {
    static const auto start = steady_clock::now();
    const auto date = sys_days(2026y / June / 1) + 12h + (steady_clock::now() - start);
    const auto sinceEpoch = duration_cast<microseconds>(date.time_since_epoch());
    *now = {.tv_sec = sinceEpoch / 1s, .tv_usec = (sinceEpoch % 1s).count()};
    return 0;
}

// Ignores timers for a date, because the simulated date is in the past for the computer's real clock, and
// they would fire immediately. Tests advance a `ManualClock` instead.
extern "C" int timerfd_settime(int file, int flags, const itimerspec* due, itimerspec* before) noexcept {
    return flags & TFD_TIMER_CANCEL_ON_SET ? 0 : int(syscall(SYS_timerfd_settime, file, flags, due, before));
}
