#pragma once

#include "RowDelegates.h"
#include "TranscriptGeometry.h"

/// A row of the message list while it has delegates.
class ShownRow {
public:
    explicit ShownRow(RowDelegates& delegates)
        : delegates(delegates) {}
    ~ShownRow();

    void show(TranscriptID::Kind kind, const RowContent& content, const RowFrame& frame);
    int height() const;
    /// The last `show` has changed the marker, time or sender above the message.
    bool hasNewHead() const { return newHead; }
    bool holdsFocus() const;

    /// `space` is how much wider the list is than the width that its rows are laid out for. `view` is the
    /// visible part of the list.
    void place(int y, int space, TranscriptGeometry::Span view);
    /// A row with the focus stays visible in any case.
    void setNearView(bool nearView, bool visible);
    /// Returns nothing before the first `place`.
    std::optional<int> y() const { return top; }
    /// Puts the delegates behind those of another row in the order of child items. See
    /// `MessageList::putInOrder`.
    void follow(const ShownRow& other);

private:
    static std::vector<RowPart> partsOf(TranscriptID::Kind kind, const RowContent& content);

    RowDelegates& delegates;
    std::vector<RowDelegate> parts;
    RowContent content;
    RowFrame frame;
    bool newHead = false;
    std::optional<int> top;
};
