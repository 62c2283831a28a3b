#pragma once

#include "TranscriptRow.h"

#include <QQmlComponent>
#include <QQuickItem>

/// A row of the message list is made of these, one below the other.
enum class RowPart { older, unreadMarker, time, message, send, typing };

/// Where the delegates of a list stand from left to right.
struct RowFrame {
    int paneWidth = 0;
    int x = 0;
    int width = 0;
    bool operator==(const RowFrame&) const = default;
};

/// One part of a row on the screen.
struct RowDelegate {
    RowPart part;
    std::unique_ptr<TranscriptRow> row;
    /// None when the view has no component for it, or a broken one.
    std::unique_ptr<QQuickItem> item;

    void show(const RowContent& content, const RowFrame& frame);
    int height() const { return item ? int(std::ceil(item->implicitHeight())) : 0; }
};

/// Makes the delegates of a message list, and keeps those that are not needed for later rows.
class RowDelegates {
public:
    using Components = std::function<QQmlComponent*(RowPart)>;

    /// The delegates become children of `parent`. `resized` hears of each that has another height.
    RowDelegates(QQuickItem* parent, Components components, std::function<void()> resized)
        : parent(parent)
        , components(std::move(components))
        , resized(std::move(resized)) {}

    RowDelegate take(RowPart part, const RowContent& content, const RowFrame& frame);
    void put(RowDelegate delegate);
    /// Has the time above a row ready for `take`. False where there is none, or it is ready already.
    bool prepareTime(const RowContent& content, const RowFrame& frame);

private:
    std::vector<RowDelegate>::iterator readyTime(const RowContent& content);
    RowDelegate make(RowPart part, const RowContent& content, const RowFrame& frame);

    QQuickItem* parent;
    Components components;
    std::function<void()> resized;
    std::map<RowPart, std::vector<RowDelegate>> unused;
};
