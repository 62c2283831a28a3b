#include "RowModel.h"

namespace {

/// Returns a longest increasing subsequence: these rows are already in order, so that only the others have to
/// move.
std::vector<int> longestRise(const std::vector<int>& places) {
    // For each length, the index of the last element of the subsequence that ends with the lowest value.
    std::vector<int> ends;
    std::vector<int> before(places.size());
    for (int at = 0; at < int(places.size()); ++at) {
        const auto end = std::ranges::lower_bound(ends, places[size_t(at)], {},
                                                  [&](int stop) { return places[size_t(stop)]; });
        before[size_t(at)] = end == ends.begin() ? -1 : *std::prev(end);
        if (end == ends.end())
            ends.push_back(at);
        else
            *end = at;
    }
    std::vector<int> rise;
    for (int at = ends.empty() ? -1 : ends.back(); at >= 0; at = before[size_t(at)])
        rise.push_back(places[size_t(at)]);
    std::ranges::reverse(rise);
    return rise;
}

/// Moves an element before the one at `to`.
template <class T>
void moveBefore(std::vector<T>& list, int from, int to) {
    const auto begin = list.begin();
    if (from > to)
        std::rotate(begin + to, begin + from, begin + from + 1);
    else
        std::rotate(begin + from, begin + from + 1, begin + to);
}

} // namespace

int RowModelBase::rowCount(const QModelIndex& parent) const {
    return parent.isValid() ? 0 : int(items.size());
}

void RowModelBase::removeGone(std::vector<int>& places) {
    for (int end = rowCount(); end > 0;) {
        int first = end;
        while (first > 0 && places[size_t(first - 1)] < 0)
            --first;
        if (first < end) {
            beginRemoveRows({}, first, end - 1);
            items.erase(items.begin() + first, items.begin() + end);
            endRemoveRows();
        }
        end = first - 1;
    }
    std::erase(places, -1);
}

void RowModelBase::arrange(std::vector<int> places) {
    removeGone(places);
    const auto staying = longestRise(places);
    auto stays = staying.begin();
    auto order = places;
    std::ranges::sort(order);
    // The end of the rows that are already in order.
    int end = 0;
    for (const int place : order) {
        if (stays != staying.end() && *stays == place) {
            ++stays;
            end = int(std::ranges::find(places.begin() + end, places.end(), place) - places.begin()) + 1;
            continue;
        }
        const int from = int(std::ranges::find(places, place) - places.begin());
        if (from != end) {
            beginMoveRows({}, from, from, {}, end);
            moveBefore(items, from, end);
            moveBefore(places, from, end);
            endMoveRows();
        }
        if (from >= end)
            ++end;
    }
}

int RowModelBase::insert(int at, std::vector<Item> added) {
    const int size = int(added.size());
    if (size > 0) {
        beginInsertRows({}, at, at + size - 1);
        items.insert(items.begin() + at, std::make_move_iterator(added.begin()),
                     std::make_move_iterator(added.end()));
        endInsertRows();
    }
    return size;
}

#include "moc_RowModel.cpp"
