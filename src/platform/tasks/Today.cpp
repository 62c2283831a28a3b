#include "Today.h"

#include "Clock.h"
#include "SleepUntil.h"

#include <QCoreApplication>
#include <QFileSystemWatcher>
#include <QProperty>
#include <QSocketNotifier>
#include <QThread>
#include <sys/timerfd.h>
#include <unistd.h>

namespace {

class Today {
public:
    static Today& shared() {
        static Today today;
        return today;
    }

    void renew() {
        const auto here = QTimeZone::systemTimeZone();
        const auto now = Clock::date();
        const auto dayOf = [&](const QDateTime& moment) { return moment.toTimeZone(here).date(); };
        if (here == zone.value() && dayOf(now) == dayOf(moment))
            return;
        zone = here;
        moment = now;
    }

    QProperty<QTimeZone> zone{QTimeZone::systemTimeZone()};
    QProperty<QDateTime> moment{Clock::date()};

private:
    Today() {
        auto* const notifier = new QSocketNotifier(timer, QSocketNotifier::Read, qApp);
        QObject::connect(notifier, &QSocketNotifier::activated, notifier, [this] {
            quint64 expirations;
            [[maybe_unused]] const auto size = read(timer, &expirations, sizeof expirations);
            look();
        });
        // The time zone is the symbolic link /etc/localtime. Watch its folder, because the link is replaced.
        auto* const settings = new QFileSystemWatcher({QStringLiteral("/etc")}, qApp);
        QObject::connect(settings, &QFileSystemWatcher::directoryChanged, settings, [this] { look(); });
        waitForMidnight();
    }

    void look() {
        waitForMidnight();
        notifyClockChanged();
    }

    /// TFD_TIMER_CANCEL_ON_SET makes the timer fire when the computer's clock is set, too.
    void waitForMidnight() const {
        const auto midnight = QDate::currentDate().addDays(1).startOfDay();
        const itimerspec due = {.it_interval = {}, .it_value = {midnight.toSecsSinceEpoch(), 0}};
        timerfd_settime(timer, TFD_TIMER_ABSTIME | TFD_TIMER_CANCEL_ON_SET, &due, nullptr);
    }

    const int timer = timerfd_create(CLOCK_REALTIME, TFD_NONBLOCK | TFD_CLOEXEC);
};

bool isMainThread() {
    return qApp && QThread::currentThread() == qApp->thread();
}

} // namespace

QDateTime today() {
    return isMainThread() ? Today::shared().moment.value() : Clock::date();
}

QTimeZone localZone() {
    return isMainThread() ? Today::shared().zone.value() : QTimeZone::systemTimeZone();
}

void updateToday() {
    Today::shared().renew();
}
