#include "TestPlace.h"

#include <QByteArray>
#include <chrono>
#include <sys/syscall.h>
#include <sys/time.h>
#include <sys/timerfd.h>
#include <time.h>
#include <unistd.h>

using namespace std::chrono;

void beginAtTestPlace(char** arguments) {
    if (qgetenv("LC_ALL") == "C.UTF-8" && qgetenv("TZ") == "UTC" && !qEnvironmentVariableIsSet("LANGUAGE"))
        return;
    qputenv("LC_ALL", "C.UTF-8");
    qputenv("TZ", "UTC");
    qunsetenv("LANGUAGE");
    // Qt has read its language already, when what is static was made.
    execv("/proc/self/exe", arguments);
}

// Qt asks here for the date: for the program, the local service, the views and the tests.
extern "C" int gettimeofday(timeval* now, void*) noexcept {
    static const auto start = steady_clock::now();
    const auto date = sys_days(2026y / June / 1) + 12h + (steady_clock::now() - start);
    const auto sinceEpoch = duration_cast<microseconds>(date.time_since_epoch());
    *now = {.tv_sec = sinceEpoch / 1s, .tv_usec = (sinceEpoch % 1s).count()};
    return 0;
}

// The next midnight comes by a `ManualClock` alone: for the computer's own clock it has been long ago.
extern "C" int timerfd_settime(int file, int flags, const itimerspec* due, itimerspec* before) noexcept {
    return flags & TFD_TIMER_CANCEL_ON_SET ? 0 : int(syscall(SYS_timerfd_settime, file, flags, due, before));
}
