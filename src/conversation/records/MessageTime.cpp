#include "MessageTime.h"

#include "ChatMessage.h"
#include "DateText.h"
#include "ServiceText.h"
#include "Translated.h"

namespace {

constexpr qint64 maxPause = 300'000;

/// Returns whether the message is never grouped with others of its sender.
bool isNeverGrouped(const ChatMessage& message) {
    return message.content.contentType == u"tickle" || message.content.decision;
}

bool continues(const ChatMessage& message, const ChatMessage& previous) {
    return previous.author.user.id == message.author.user.id && previous.author.role == message.author.role &&
           sameText(previous.author.name(), message.author.name()) && !isNeverGrouped(message) &&
           !isNeverGrouped(previous) && !previous.recalled() && previous.content.contentType != u"activity";
}

qint64 daysBetween(const QDateTime& date, const QDateTime& now, const QTimeZone& zone) {
    return date.toTimeZone(zone).date().daysTo(now.toTimeZone(zone).date());
}

} // namespace

MessageTime::MessageTime(const ChatMessage& message, const ChatMessage* previous, bool startsUnread)
    : date(message.date()) {
    const auto before = previous ? previous->date() : std::nullopt;
    showTime = date && (!before || before->msecsTo(*date) > maxPause);
    grouped = !showTime && !startsUnread && previous && continues(message, *previous);
}

QString MessageTime::inboxLabel(const QDateTime& date, const QDateTime& now, const QTimeZone& zone,
                                const QLocale& locale) {
    const auto days = daysBetween(date, now, zone);
    if (days == 0)
        return dateText(date, "jmm", zone, locale);
    if (days == 1)
        return translated("Yesterday");
    return dateText(date, days > 1 && days < 7 ? "EEE" : "yyMd", zone, locale);
}

QString MessageTime::label(const QDateTime& date, const QDateTime& now, const QTimeZone& zone,
                           const QLocale& locale) {
    const auto days = daysBetween(date, now, zone);
    if (days == 0)
        return translated("Today %1").arg(dateText(date, "jmm", zone, locale));
    if (days == 1)
        return translated("Yesterday %1").arg(dateText(date, "jmm", zone, locale));
    const bool sameYear = date.toTimeZone(zone).date().year() == now.toTimeZone(zone).date().year();
    return dateText(date, sameYear ? "MMMdjmm" : "yMMMdjmm", zone, locale);
}
