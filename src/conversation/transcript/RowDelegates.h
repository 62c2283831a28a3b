#pragma once

#include "TranscriptRow.h"

#include <QQmlComponent>
#include <QQuickItem>

/// The parts of a row in the message list, from top to bottom.
enum class RowPart { older, unreadMarker, time, message, send, typing };

/// The horizontal position and the width of the rows.
struct RowFrame {
    int paneWidth = 0;
    int x = 0;
    int width = 0;
    bool operator==(const RowFrame&) const = default;
};

/// The delegate for a part of a row.
struct RowDelegate {
    RowPart part;
    std::unique_ptr<TranscriptRow> row;
    /// Null if the view has no working component for this part.
    std::unique_ptr<QQuickItem> item;

    void show(const RowContent& content, const RowFrame& frame);
    int height() const { return item ? int(std::ceil(item->implicitHeight())) : 0; }
};

/// Creates the delegates of a message list, and keeps unused ones for other rows.
class RowDelegates {
public:
    using Components = std::function<QQmlComponent*(RowPart)>;

    /// The delegates become children of `parent`. `resized` is called when the height of a delegate changes.
    RowDelegates(QQuickItem* parent, Components components, std::function<void()> resized)
        : parent(parent)
        , components(std::move(components))
        , resized(std::move(resized)) {}

    RowDelegate take(RowPart part, const RowContent& content, const RowFrame& frame);
    void recycle(RowDelegate delegate);
    /// Prepares the time label of a row for `take`. Returns false if the row has none, or if it is already
    /// prepared.
    bool prepareTime(const RowContent& content, const RowFrame& frame);

private:
    std::vector<RowDelegate>::iterator readyTime(const RowContent& content);
    RowDelegate make(RowPart part, const RowContent& content, const RowFrame& frame);

    QQuickItem* parent;
    Components components;
    std::function<void()> resized;
    std::map<RowPart, std::vector<RowDelegate>> unused;
};
