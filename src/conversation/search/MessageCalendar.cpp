#include "MessageCalendar.h"

#include "SearchText.h"

MessageCalendar::MessageCalendar(const std::vector<SharedMessage>& messages) {
    std::map<QDate, qint64> sequences;
    for (const auto& message : messages) {
        const auto date = searchable(*message) ? message->date() : std::nullopt;
        if (!date)
            continue;
        const auto day = date->toLocalTime().date();
        const auto [held, isNew] = sequences.try_emplace(day, message->sequenceId);
        if (!isNew && held->second <= message->sequenceId)
            continue;
        held->second = message->sequenceId;
        targets[day] = message->messageId;
    }
}

std::vector<QDate> MessageCalendar::months() const {
    std::vector<QDate> months;
    for (const auto& [day, message] : targets) {
        const QDate month(day.year(), day.month(), 1);
        if (months.empty() || months.back() != month)
            months.push_back(month);
    }
    return months;
}
