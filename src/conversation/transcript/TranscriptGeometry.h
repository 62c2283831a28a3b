#pragma once

#include "HistoryPage.h"
#include "TranscriptID.h"
#include "TranscriptPosition.h"

#include <QHash>

/// Where the rows of the transcript lie, one below the other from 0 on, as far as their heights are known.
/// All is counted in whole pixels, so that nothing ever moves by a fraction of one.
class TranscriptGeometry {
public:
    /// A part of the list from one height to another: what the reader sees, as a rule.
    struct Span {
        int top = 0;
        int height = 0;

        int bottom() const { return top + height; }
        int middle() const { return top + height / 2; }
        /// With as much more above and below.
        Span grown(int by) const { return {top - by, height + 2 * by}; }
    };
    /// A row, and how far below the top of what the reader sees it begins.
    struct Anchor {
        TranscriptID id;
        int offset = 0;
        bool operator==(const Anchor&) const = default;
    };
    /// Rows from the first up to, but not including, the last.
    struct Range {
        int first = 0;
        int last = 0;
        bool operator==(const Range&) const = default;
        bool contains(int row) const { return row >= first && row < last; }
    };

    /// The free space below the last row.
    static constexpr int endSpace = 16;

    const std::vector<TranscriptID>& ids() const { return rowIDs; }
    int count() const { return int(rowIDs.size()); }
    int width() const { return rowWidth; }
    /// -1 when there is no such row.
    int indexOf(const TranscriptID& id) const { return indexes.value(id, -1); }
    int top(int row) const { return offsets[size_t(row)]; }
    int height(int row) const { return top(row + 1) - top(row); }
    bool isMeasured(int row) const { return heights[size_t(row)] > 0; }
    /// Of all rows.
    int height() const { return offsets.back(); }
    /// The highest place that shows the end.
    int limit(int visibleHeight) const { return std::max(0, height() + endSpace - visibleHeight); }

    /// Rows that stay keep their height, as long as the width is the same.
    void setRows(std::vector<TranscriptID> ids, int width);
    /// True when the height was another one before.
    bool measure(int row, int height);

    /// The rows that the span touches.
    Range rows(Span span) const;
    /// The rows without a height around the span, the nearest first.
    std::vector<int> measurementOrder(Span near) const;

    /// The row that must not move while others change: the first that begins in the upper half of the span,
    /// otherwise the one that fills it.
    std::optional<Anchor> anchor(Span span) const;
    /// What holds the place when the rows become these: the anchor itself or the nearest row that stays.
    std::optional<Anchor> survivingAnchor(const std::optional<Anchor>& anchor, Span span,
                                          const std::vector<TranscriptID>& keeping) const;

    struct Place {
        std::optional<Anchor> anchor;
        /// Goes before the anchor, if its row is there.
        std::optional<TranscriptPosition::Target> target;
    };
    /// Where the span has to begin for that place. `messages` are those that the rows show.
    int origin(Span span, const Place& place, const std::vector<SharedMessage>& messages) const;

private:
    void place(int from);
    std::optional<int> originOf(const TranscriptPosition::Target& target, int visibleHeight,
                                const std::vector<SharedMessage>& messages) const;
    int rowOf(const QString& message, const std::vector<SharedMessage>& messages) const;

    std::vector<TranscriptID> rowIDs;
    int rowWidth = 0;
    QHash<TranscriptID, int> indexes;
    /// 0 for a row that has not been measured.
    std::vector<int> heights;
    /// The top of each row, and the end of the last.
    std::vector<int> offsets = {0};
};
