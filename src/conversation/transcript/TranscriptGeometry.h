#pragma once

#include "HistoryPage.h"
#include "TranscriptID.h"
#include "TranscriptPosition.h"

#include <QHash>

/// The vertical positions of the rows in the transcript. Rows that haven't been measured count with an
/// estimated height. All values are whole pixels, so that nothing ever moves by a fraction of one.
class TranscriptGeometry {
public:
    /// A vertical section of the list, usually the visible one.
    struct Span {
        int top = 0;
        int height = 0;

        int bottom() const { return top + height; }
        int middle() const { return top + height / 2; }
        /// Returns the span extended by this much at the top and at the bottom.
        Span grown(int by) const { return {top - by, height + 2 * by}; }
    };
    /// A row, and its distance from the top of the view.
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
    /// The height of all rows together.
    int height() const { return offsets.back(); }
    /// The largest scroll position, which shows the end.
    int limit(int visibleHeight) const { return std::max(0, height() + endSpace - visibleHeight); }

    /// Replaces the rows. Those that remain keep their measured heights if the width is the same.
    void setRows(std::vector<TranscriptID> ids, int width);
    /// Sets the height of a row. Returns whether it has changed.
    bool measure(int row, int height);

    /// The rows that the span touches.
    Range rows(Span span) const;
    /// The unmeasured rows around the span, with the nearest first.
    std::vector<int> measurementOrder(Span near) const;

    /// The row that must not move while others change: the first that begins in the upper half of the span,
    /// otherwise the one that fills it.
    std::optional<Anchor> anchor(Span span) const;
    /// Returns the anchor for new rows with the ids in `keeping`: the same one, or else the nearest row that
    /// remains.
    std::optional<Anchor> survivingAnchor(const std::optional<Anchor>& anchor, Span span,
                                          const std::vector<TranscriptID>& keeping) const;

    struct Place {
        std::optional<Anchor> anchor;
        /// Takes precedence over the anchor if its row exists.
        std::optional<TranscriptPosition::Target> target;
    };
    /// Returns the top of the span that puts the row at that place. `messages` are those of the rows.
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
