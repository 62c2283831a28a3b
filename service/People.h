#pragma once

#include "Service.h"

namespace service {

/// A person and their relationship to the viewer.
QJsonObject personSeen(const Service& service, const Account& account, const QString& viewer);
/// Returns an account. Throws a `Refusal` if it doesn't exist, or if one of the two has blocked the other.
const Account& reachable(const Service& service, const QString& id, const QString& viewer);
/// Returns a page of a list as {"items", "has_more"}. The parameter "limit" of the request is the size of the
/// page, and the one named by `start` is the number of items before it.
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
