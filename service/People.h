#pragma once

#include "Service.h"

namespace service {

/// Somebody as this viewer sees them, with how the two stand to each other.
QJsonObject personSeen(const Service& service, const Account& account, const QString& viewer);
/// Refuses who is not there, and who has blocked the viewer or been blocked.
const Account& reachable(const Service& service, const QString& id, const QString& viewer);
/// A part of a list, as {"items", "has_more"}: as many as "limit" says, after those that `start` counts.
template <class Items, class Show>
QJsonObject pageOf(const Call& call, const Items& items, Show show, const char* start = "offset") {
    const int count = int(items.size());
    const int first = std::min(call.number(start, 0, 0, std::numeric_limits<int>::max()), count);
    const int last = std::min(first + call.number("limit", 50, 1, 100), count);
    QJsonArray shown;
    for (int index = first; index < last; ++index)
        shown.append(show(*items[index]));
    return {{"items", shown}, {"has_more", last < count}};
}

} // namespace service
