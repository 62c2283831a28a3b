#include "TimeLabelModel.h"

#include "Clock.h"
#include "MessageTime.h"

TimeLabelModel::TimeLabelModel() {
    change = date.addNotifier([this] {
        running.reset();
        const bool isSet = date.value().isValid();
        text = isSet ? MessageTime::label(date, Clock::date()) : QString();
        details = isSet ? QLocale().toString(date.value().toLocalTime(), QLocale::LongFormat) : QString();
        if (isSet)
            running = scope.start(keepUp(date));
    });
}

/// "Today" becomes "Yesterday" while somebody looks on.
Task<> TimeLabelModel::keepUp(QDateTime date) {
    constexpr qint64 minute = 60'000;
    for (;;) {
        const qint64 past = date.msecsTo(Clock::date()) % minute;
        co_await sleepFor(std::chrono::milliseconds(minute - std::max<qint64>(past, 0)));
        text = MessageTime::label(date, Clock::date());
    }
}

#include "moc_TimeLabelModel.cpp"
