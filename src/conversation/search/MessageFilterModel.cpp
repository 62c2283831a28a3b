#include "MessageFilterModel.h"

#include "Clock.h"
#include "QueryEditor.h"
#include "SearchScope.h"

#include <algorithm>

void MessageFilterModel::begin() {
    begins.setBinding([this] { return search->query.value().filters.start.has_value(); });
    ends.setBinding([this] { return search->query.value().filters.end.has_value(); });
    // The range ends with the first moment of the next day.
    last.setBinding([this] {
        const auto& end = search->query.value().filters.end;
        return end ? end->addSecs(-1) : Clock::date();
    });
    first.setBinding([this] {
        const auto& start = search->query.value().filters.start;
        return start ? *start : last.value();
    });
    update();
}

void MessageFilterModel::update() {
    std::optional<MessageFilters::Sender> chosen;
    sources.observe([&] {
        chosen = search->query.value().filters.sender;
        people = SearchScope(store, conversation).senders(chosen);
    });
    QStringList names(tr("Anyone"));
    for (const auto& person : people)
        names.append(person.name);
    senders = names;
    sender = chosen ? int(std::ranges::find(people, *chosen) - people.begin()) + 1 : 0;
}

void MessageFilterModel::change(const std::function<void(MessageFilters&)>& change) {
    search->change([&](HistoryQuery& query) { change(query.filters); });
}

void MessageFilterModel::chooseSender(int index) {
    change([&](MessageFilters& filters) {
        filters.sender = index > 0 ? std::optional(people[size_t(index - 1)]) : std::nullopt;
    });
}

void MessageFilterModel::setFirst(const QDateTime& day) {
    change([&](MessageFilters& filters) { filters.setDay(day, true); });
}

void MessageFilterModel::setLast(const QDateTime& day) {
    change([&](MessageFilters& filters) { filters.setDay(day, false); });
}

void MessageFilterModel::clearFirst() {
    change([](MessageFilters& filters) { filters.setDay(std::nullopt, true); });
}

void MessageFilterModel::clearLast() {
    change([](MessageFilters& filters) { filters.setDay(std::nullopt, false); });
}

void MessageFilterModel::clear() {
    change([](MessageFilters& filters) { filters = MessageFilters(); });
}

#include "moc_MessageFilterModel.cpp"
