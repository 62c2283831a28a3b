#include "MessageFilters.h"

#include "ChatMessage.h"

namespace {

QString written(const QDateTime& moment) {
    return moment.toUTC().toString(u"yyyy-MM-dd'T'HH:mm:ss'Z'");
}

} // namespace

bool MessageFilters::includes(const ChatMessage& message) const {
    if (sender && message.author.user.id != sender->id)
        return false;
    if (!start && !end)
        return true;
    const auto created = message.date();
    return created && (!start || *created >= *start) && (!end || *created < *end);
}

void MessageFilters::setDay(const std::optional<QDateTime>& moment, bool first) {
    auto& bound = first ? start : end;
    if (!moment) {
        bound.reset();
        return;
    }
    const auto day = moment->toLocalTime().date();
    const auto begin = day.startOfDay(), next = day.addDays(1).startOfDay();
    bound = first ? begin : next;
    if (start && end && *start >= *end)
        (first ? end : start) = first ? next : begin;
}

std::optional<QString> MessageFilters::after() const {
    if (!start)
        return std::nullopt;
    return written(start->addSecs(-1)).replace('Z', ".999999Z");
}

std::optional<QString> MessageFilters::before() const {
    return end ? std::optional(written(*end)) : std::nullopt;
}
