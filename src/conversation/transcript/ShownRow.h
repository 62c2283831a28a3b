#pragma once

#include "RowDelegates.h"

/// A row of the message list while it has delegates.
class ShownRow {
public:
    explicit ShownRow(RowDelegates& delegates)
        : delegates(delegates) {}
    ~ShownRow();

    void show(TranscriptID::Kind kind, const RowContent& content, const RowFrame& frame);
    int height() const;
    /// The last `show` changed what the row has above its message.
    bool hasNewHead() const { return newHead; }
    bool holdsFocus() const;

    /// `space` is how much wider the list is than its rows.
    void place(int y, int space);
    /// With the keyboard in it, it stays visible.
    void setInSight(bool inSight, bool visible);
    /// None before the first `place`.
    std::optional<int> y() const { return top; }
    /// Puts the delegates behind another row's, for those who go through them one by one.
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
