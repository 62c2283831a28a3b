#include "DateText.h"

#include "ProgramLocale.h"

#include <map>
#include <memory>
#include <unicode/dtptngen.h>
#include <unicode/smpdtfmt.h>

namespace {

/// Formats are cached, because creating one takes longer than a frame.
const icu::DateFormat* format(const QLocale& locale, const QByteArray& fields) {
    thread_local std::map<std::pair<QString, QByteArray>, std::unique_ptr<icu::DateFormat>> formats;
    const auto [found, isNew] = formats.try_emplace({locale.name(), fields});
    if (isNew) {
        auto error = U_ZERO_ERROR;
        const icu::Locale name(locale.name().toLatin1().constData());
        const std::unique_ptr<icu::DateTimePatternGenerator> patterns(
            icu::DateTimePatternGenerator::createInstance(name, error));
        if (U_SUCCESS(error)) {
            const auto pattern = patterns->getBestPattern(icu::UnicodeString(fields.constData()), error);
            found->second = std::make_unique<icu::SimpleDateFormat>(pattern, name, error);
        }
        if (U_FAILURE(error))
            found->second.reset();
        else
            found->second->setTimeZone(*icu::TimeZone::getGMT());
    }
    return found->second.get();
}

} // namespace

QByteArray withHours(const char* fields) {
    return QByteArray(fields).replace('j', char(hourCycle()));
}

QString dateText(const QDateTime& date, const char* fields, const QTimeZone& zone, const QLocale& locale) {
    const auto local = date.toTimeZone(zone);
    const auto* known = format(locale, withHours(fields));
    if (!known)
        return locale.toString(local, QLocale::ShortFormat);
    // Pass the local time as UTC, so that only Qt has to know the time zones.
    const QDateTime fieldsInUtc(local.date(), local.time(), Qt::UTC);
    icu::UnicodeString text;
    known->format(double(fieldsInUtc.toMSecsSinceEpoch()), text);
    return QString::fromUtf16(text.getBuffer(), text.length());
}
