#include "ProgramLocale.h"

#include <QCoreApplication>
#include <QProperty>
#include <QThread>
#include <atomic>

namespace {

bool halvesDays(const QLocale& locale) {
    return locale.timeFormat(QLocale::ShortFormat).contains("AP", Qt::CaseInsensitive);
}

/// The person's regional formats, which are independent of the language of the texts.
struct RegionalFormats {
    std::optional<Qt::DayOfWeek> firstDay;
    HourCycle usualHours = HourCycle::OfLocale;
    QProperty<HourCycle> hours{HourCycle::OfLocale};
    /// A copy of `hours` for other threads.
    std::atomic<HourCycle> lastHours = HourCycle::OfLocale;
};

RegionalFormats& regionalFormats() {
    static RegionalFormats regionalFormats;
    return regionalFormats;
}

} // namespace

QLocale programLocale(const QString& formats) {
    const QLocale chosen(formats);
    if (chosen.language() == QLocale::C || chosen.language() == QLocale::English)
        return chosen;
    const QLocale english(QLocale::English, chosen.territory());
    if (english.territory() == chosen.territory())
        return english;
    // Qt has no English locale for this country.
    return {QLocale::English, halvesDays(chosen) ? QLocale::World : QLocale::Europe};
}

QString chosenFormats() {
    for (const auto* const name : {"LC_ALL", "LC_TIME"})
        if (const auto value = qEnvironmentVariable(name); !value.isEmpty())
            return value;
    return qEnvironmentVariable("LANG");
}

void useFormats(const QString& formats) {
    QLocale::setDefault(programLocale(formats));
    const QLocale chosen(formats);
    const bool isKnown = chosen.language() != QLocale::C;
    regionalFormats().firstDay = isKnown ? std::optional(chosen.firstDayOfWeek()) : std::nullopt;
    regionalFormats().usualHours = !isKnown             ? HourCycle::OfLocale
                                   : halvesDays(chosen) ? HourCycle::TwiceTwelve
                                                        : HourCycle::TwentyFour;
    chooseHours(HourCycle::OfLocale);
}

Qt::DayOfWeek firstDayOfWeek() {
    return regionalFormats().firstDay.value_or(QLocale().firstDayOfWeek());
}

void chooseHours(HourCycle hours) {
    const auto next = hours == HourCycle::OfLocale ? regionalFormats().usualHours : hours;
    regionalFormats().lastHours = next;
    regionalFormats().hours = next;
}

HourCycle hourCycle() {
    const bool isMain = qApp && QThread::currentThread() == qApp->thread();
    return isMain ? regionalFormats().hours.value() : regionalFormats().lastHours.load();
}
