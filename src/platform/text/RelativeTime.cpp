#include "RelativeTime.h"

#include <algorithm>
#include <array>
#include <map>
#include <memory>
#include <unicode/reldatefmt.h>

namespace {

using Formatter = icu::RelativeDateTimeFormatter;

/// Formatters are cached, because creating one takes longer than a frame.
const Formatter* formatter(const QLocale& locale) {
    thread_local std::map<QString, std::unique_ptr<Formatter>> formatters;
    const auto [found, isNew] = formatters.try_emplace(locale.name());
    if (isNew) {
        auto error = U_ZERO_ERROR;
        // The program's texts are English, so use English for the C locale.
        const auto name = locale.language() == QLocale::C ? QByteArray("en") : locale.name().toLatin1();
        found->second = std::make_unique<Formatter>(icu::Locale(name.constData()), nullptr, UDAT_STYLE_SHORT,
                                                    UDISPCTX_CAPITALIZATION_NONE, error);
        if (U_FAILURE(error))
            found->second.reset();
    }
    return found->second.get();
}

} // namespace

QString timeAgo(const QDateTime& date, const QDateTime& now, const QLocale& locale) {
    constexpr qint64 minute = 60, hour = 60 * minute, day = 24 * hour;
    constexpr std::array<std::pair<qint64, URelativeDateTimeUnit>, 6> units{{{365 * day, UDAT_REL_UNIT_YEAR},
                                                                             {30 * day, UDAT_REL_UNIT_MONTH},
                                                                             {7 * day, UDAT_REL_UNIT_WEEK},
                                                                             {day, UDAT_REL_UNIT_DAY},
                                                                             {hour, UDAT_REL_UNIT_HOUR},
                                                                             {minute, UDAT_REL_UNIT_MINUTE}}};
    const auto* const known = formatter(locale);
    if (!known)
        return locale.toString(date.toLocalTime(), QLocale::ShortFormat);
    const auto seconds = date.secsTo(now);
    icu::UnicodeString text;
    auto error = U_ZERO_ERROR;
    const auto* const unit =
        std::ranges::find_if(units, [&](const auto& unit) { return seconds >= unit.first; });
    if (unit == units.end())
        known->format(0, UDAT_REL_UNIT_SECOND, text, error);
    else
        known->formatNumeric(-double(seconds / unit->first), unit->second, text, error);
    return QString::fromUtf16(text.getBuffer(), text.length());
}
