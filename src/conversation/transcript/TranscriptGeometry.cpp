#include "TranscriptGeometry.h"

#include <QSet>
#include <algorithm>
#include <cmath>

namespace {

constexpr int usualHeight = 64;
// Rows are measured up to this many view heights above and below the view.
constexpr int measuredAhead = 4;

template <class... Case>
struct Cases : Case... {
    using Case::operator()...;
};

} // namespace

void TranscriptGeometry::setRows(std::vector<TranscriptID> ids, int width) {
    std::vector<int> kept(ids.size());
    QHash<TranscriptID, int> places;
    places.reserve(qsizetype(ids.size()));
    for (size_t row = 0; row < ids.size(); ++row) {
        if (const int old = width == rowWidth ? indexOf(ids[row]) : -1; old >= 0)
            kept[row] = heights[size_t(old)];
        if (!places.contains(ids[row]))
            places.insert(ids[row], int(row));
    }
    rowIDs = std::move(ids);
    rowWidth = width;
    indexes = std::move(places);
    heights = std::move(kept);
    offsets.assign(rowIDs.size() + 1, 0);
    place(0);
}

void TranscriptGeometry::place(int from) {
    for (auto row = size_t(from); row < heights.size(); ++row)
        offsets[row + 1] = offsets[row] + (heights[row] > 0 ? heights[row] : usualHeight);
}

bool TranscriptGeometry::measure(int row, int height) {
    if (height <= 0 || heights[size_t(row)] == height)
        return false;
    heights[size_t(row)] = height;
    place(row);
    return true;
}

TranscriptGeometry::Range TranscriptGeometry::rows(Span span) const {
    const auto first = std::upper_bound(offsets.begin() + 1, offsets.end(), span.top) - offsets.begin() - 1;
    const auto last = std::lower_bound(offsets.begin() + first, offsets.end() - 1, span.bottom());
    return {int(first), int(last - offsets.begin())};
}

std::vector<int> TranscriptGeometry::measurementOrder(Span near) const {
    const auto around = rows(near.grown(measuredAhead * near.height));
    std::vector<int> order;
    for (int row = around.first; row < around.last; ++row)
        if (!isMeasured(row))
            order.push_back(row);
    std::ranges::stable_sort(order, {},
                             [&](int row) { return std::abs(top(row) + top(row + 1) - 2 * near.middle()); });
    return order;
}

std::optional<TranscriptGeometry::Anchor> TranscriptGeometry::anchor(Span span) const {
    std::optional<int> held;
    const auto seen = rows(span);
    for (int row = seen.first; row < seen.last; ++row) {
        if (!rowIDs[size_t(row)].isMessage() || (held && top(row) > span.middle()))
            continue;
        held = row;
        if (top(row) >= span.top)
            break;
    }
    return held ? std::optional(Anchor{rowIDs[size_t(*held)], top(*held) - span.top}) : std::nullopt;
}

std::optional<TranscriptGeometry::Anchor>
TranscriptGeometry::survivingAnchor(const std::optional<Anchor>& anchor, Span span,
                                    const std::vector<TranscriptID>& keeping) const {
    const int start = anchor ? indexOf(anchor->id) : -1;
    if (start < 0)
        return std::nullopt;
    if (std::ranges::find(keeping, anchor->id) != keeping.end())
        return anchor;
    const QSet<TranscriptID> kept(keeping.begin(), keeping.end());
    const auto stays = [&](int row) {
        return rowIDs[size_t(row)].isMessage() && kept.contains(rowIDs[size_t(row)]);
    };
    for (int row = start + 1; row < count(); ++row)
        if (stays(row))
            return Anchor{rowIDs[size_t(row)], top(row) < span.bottom() ? top(row) - span.top : 0};
    for (int row = start - 1; row >= 0; --row)
        if (stays(row))
            return Anchor{rowIDs[size_t(row)], span.height - height(row)};
    return std::nullopt;
}

int TranscriptGeometry::origin(Span span, const Place& place,
                               const std::vector<SharedMessage>& messages) const {
    auto origin = place.target ? originOf(*place.target, span.height, messages) : std::nullopt;
    if (const int row = place.anchor ? indexOf(place.anchor->id) : -1; !origin && row >= 0)
        origin = top(row) - place.anchor->offset;
    return std::clamp(origin.value_or(span.top), 0, limit(span.height));
}

std::optional<int> TranscriptGeometry::originOf(const TranscriptPosition::Target& target, int visibleHeight,
                                                const std::vector<SharedMessage>& messages) const {
    using Origin = std::optional<int>;
    return std::visit(
        Cases{[&](const TranscriptPosition::Top& wanted) -> Origin {
                  const int row = rowOf(wanted.message, messages);
                  if (row < 0)
                      return std::nullopt;
                  const int inset = int(std::lround(wanted.inset));
                  return top(row) - (std::abs(inset) < height(row) ? inset : 0);
              },
              [&](const TranscriptPosition::Center& wanted) -> Origin {
                  const int row = rowOf(wanted.message, messages);
                  return row < 0 ? std::nullopt : Origin(top(row) + (height(row) - visibleHeight) / 2);
              },
              [&](const TranscriptPosition::Send& wanted) -> Origin {
                  const int row = indexOf(TranscriptID::send(wanted.id));
                  return row < 0 ? limit(visibleHeight)
                                 : top(row + 1) - std::min((visibleHeight + height(row)) / 2, visibleHeight);
              },
              [&](TranscriptPosition::Bottom) -> Origin { return limit(visibleHeight); }},
        target);
}

/// After a message was sent, its row keeps the id of the outgoing message. It is then found by its index.
int TranscriptGeometry::rowOf(const QString& message, const std::vector<SharedMessage>& messages) const {
    if (const int row = indexOf(TranscriptID::message(message)); row >= 0)
        return row;
    const auto found = std::ranges::find(messages, message, &ChatMessage::messageId);
    if (found == messages.end())
        return -1;
    const bool older = !rowIDs.empty() && rowIDs.front() == TranscriptID::older();
    const auto row = int(found - messages.begin()) + older;
    return row < count() ? row : -1;
}
