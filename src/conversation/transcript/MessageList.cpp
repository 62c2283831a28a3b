#include "MessageList.h"

#include <QGuiApplication>

namespace {

constexpr int maxRowWidth = 1100;
constexpr int sideMargin = 20;
/// Within this distance in pixels, the list counts as being at its end.
constexpr int endDistance = 80;
constexpr int startDistance = 260;

/// Returns whether a mouse button is pressed, for example to select text. Until it is released, rows
/// shouldn't move away from the mouse.
bool isHeld() {
    return QGuiApplication::mouseButtons() != Qt::NoButton;
}

} // namespace

MessageList::MessageList(QQuickItem* parent)
    : QQuickItem(parent)
    , content(this)
    , delegates(
          &content, [this](RowPart part) { return component(part); },
          [this] {
              if (!adjusting)
                  polish();
          })
    , smooth([this](int pixels) { scrollBy(pixels); }) {
    setClip(true);
    setActiveFocusOnTab(true);
    visibleShare = 1;
    collection.onChange(this, [this] {
        hasNewCollection = true;
        polish();
    });
    for (auto* value : {&topEdge, &bottomEdge, &paneWidth})
        value->onChange(this, &MessageList::polish);
}

MessageList::~MessageList() {
    disconnect(focusChange);
    smooth.stop();
}

QQmlComponent* MessageList::component(RowPart part) const {
    switch (part) {
    case RowPart::older:
        return olderRow;
    case RowPart::unreadMarker:
        return unreadMarker;
    case RowPart::time:
        return timeLabel;
    case RowPart::message:
        return messageRow;
    case RowPart::send:
        return sendRow;
    case RowPart::typing:
        return typingRow;
    }
    return nullptr;
}

void MessageList::geometryChange(const QRectF& now, const QRectF& before) {
    QQuickItem::geometryChange(now, before);
    polish();
}

RowFrame MessageList::frame() const {
    const int pane = paneWidth > 0 ? paneWidth.value() : int(width());
    const int row = std::min(maxRowWidth, pane - 2 * sideMargin);
    return {.paneWidth = pane, .x = (pane - row) / 2, .width = row};
}

void MessageList::updatePolish() {
    const auto frame = this->frame();
    const int height = int(this->height()) - topEdge - bottomEdge;
    if (frame.width <= 0 || height <= 0) {
        lastVisible.reset();
        return;
    }
    adjusting = true;
    const int lowered = topEdge - std::exchange(shownTopEdge, topEdge);
    view.top += lowered;
    if (anchor) {
        anchor->offset -= lowered;
        view.top = geometry.top(geometry.indexOf(anchor->id)) - anchor->offset;
    }
    restorePosition(height < view.height);
    if (hasNewCollection || frame != shownFrame)
        updateRows(frame);
    for (const auto& [id, row] : rows)
        measure(geometry.indexOf(id), row.height());
    view.height = height;
    place();
    arrange();
    adjusting = false;
    report();
    preparation.start(0, this);
}

/// Decides where to scroll. `squeezed` means that the view has become lower, for example below a growing
/// composer.
void MessageList::restorePosition(bool squeezed) {
    const auto& next = collection.value();
    if (position != next.position) {
        lastVisible.reset();
        position = next.position;
        target = next.position.target;
        if (!target && next.startsAtEnd)
            target = TranscriptPosition::Bottom();
    }
    const auto types = [](const std::vector<TranscriptID>& ids) {
        return !ids.empty() && ids.back() == TranscriptID::typing();
    };
    const bool covers = squeezed || (types(next.ids) && !types(geometry.ids()));
    if ((showsEnd || (nearEnd && covers)) && followsEnd && next.followsEnd && !target && !isHeld())
        target = TranscriptPosition::Bottom();
    followsEnd = next.followsEnd;
}

/// Gives the rows their new content and width. The anchor still refers to the old rows.
void MessageList::updateRows(const RowFrame& frame) {
    const auto& next = collection.value();
    const bool widthChanged = frame != shownFrame;
    if (next.ids != geometry.ids())
        lastVisible.reset(); // report again, even if the same messages are visible
    anchor = geometry.survivingAnchor(anchor, view, next.ids);
    const int before = anchor ? geometry.height(anchorRow()) : 0;
    if (widthChanged) {
        // Don't lay out invisible rows again with every step of a resize.
        const auto seen = geometry.rows(view);
        std::erase_if(rows, [&](const auto& row) {
            return !seen.contains(geometry.indexOf(row.first)) && !row.second.holdsFocus();
        });
    }
    geometry.setRows(next.ids, frame.paneWidth);
    std::erase_if(rows, [&](const auto& row) { return geometry.indexOf(row.first) < 0; });
    shownFrame = frame;
    hasNewCollection = false;
    for (auto& [id, row] : rows)
        row.show(id.kind, next.content(geometry.indexOf(id)), frame);

    const auto row = anchor ? rows.find(anchor->id) : rows.end();
    if (row == rows.end())
        return;
    const int after = row->second.height();
    if (widthChanged && anchor->offset < 0)
        anchor->offset = int(std::lround(double(anchor->offset) * after / before));
    else if (row->second.hasNewHead())
        anchor->offset += before - after;
}

std::optional<TranscriptMeasurements::Shape> MessageList::storedShape(int row) const {
    const auto& shown = collection.value();
    const auto* message = shown.messageAt(row);
    if (!message || !shown.heights || shown.selection)
        return std::nullopt;
    return TranscriptMeasurements::Shape{geometry.width(), (*message)->messageId == shown.firstUnread};
}

bool MessageList::measure(int row, int height) {
    if (!geometry.measure(row, height))
        return false;
    if (const auto shape = storedShape(row))
        collection.value().heights->store((*collection.value().messageAt(row))->messageId, *shape, height);
    return true;
}

/// Calculates the scroll position and creates the visible rows. This takes several passes, because the
/// heights of new rows decide which others are visible.
void MessageList::place() {
    const auto& messages = collection.value().messages;
    do
        view.top = geometry.origin(view, {anchor, target}, messages);
    while (build(geometry.rows(view)));

    if (const int row = anchorRow(); row >= 0 && geometry.top(row) - anchor->offset != view.top)
        smooth.stop(); // the list can't scroll further
    target.reset();
    anchor = geometry.anchor(view);
    const int below = geometry.height() + TranscriptGeometry::endSpace - view.bottom();
    const bool waits = showsEnd && below > 1 && isHeld();
    if (waits)
        release.start(50, this);
    showsEnd = below <= 1 || waits;
    nearEnd = below < endDistance;
}

bool MessageList::build(TranscriptGeometry::Range range) {
    bool changed = false;
    for (int row = range.first; row < range.last; ++row)
        changed |= measure(row, shownRow(row).height());
    return changed;
}

ShownRow& MessageList::shownRow(int row) {
    const auto& id = geometry.ids()[size_t(row)];
    const auto [entry, isNew] = rows.try_emplace(id, delegates);
    if (isNew)
        entry->second.show(id.kind, collection.value().content(row), shownFrame);
    return entry->second;
}

/// Positions the delegates. Those that stay visible keep their position in `content`, so that scrolling only
/// moves `content` itself.
void MessageList::arrange() {
    const auto kept = geometry.rows(near(3 * view.height / 2));
    std::erase_if(rows, [&](const auto& row) {
        return !kept.contains(geometry.indexOf(row.first)) && !row.second.holdsFocus();
    });

    int start = view.top;
    const auto seen = geometry.rows(view);
    for (int row = seen.first; row < seen.last; ++row) {
        if (const auto y = rows.at(geometry.ids()[size_t(row)]).y()) {
            start = geometry.top(row) - *y;
            break;
        }
    }
    const int space = int(width()) - shownFrame.paneWidth;
    // Hide rows outside of the view, because Qt looks for the item under the mouse in all visible ones. While
    // the list has the focus, keep some more visible, so that the Tab key can reach them.
    const auto around = geometry.rows(scrolling ? view : view.grown(view.height / 2));
    const auto& visible = holdsFocus() ? around : seen;
    for (auto& [id, row] : rows) {
        const int index = geometry.indexOf(id);
        row.place(geometry.top(index) - start, space, {view.top - start, view.height});
        row.setNearView(around.contains(index), visible.contains(index));
    }
    content.setY(topEdge + start - view.top);

    const double whole = std::max(geometry.height() + TranscriptGeometry::endSpace, view.height);
    scrollPosition = view.top / whole;
    visibleShare = view.height / whole;
}

void MessageList::report() {
    const auto& shown = collection.value();
    const auto visibleRows = geometry.rows(view);
    VisibleMessages visibleNow;
    bool marked = false;
    for (int row = visibleRows.first; row < visibleRows.last; ++row) {
        const auto* message = shown.messageAt(row);
        if (!message)
            continue;
        const auto& id = (*message)->messageId;
        const int top = geometry.top(row);
        if (!std::exchange(marked, true) && shown.motion)
            shown.motion->bookmark = ReadingPosition{id, double(top - view.top)};
        const int inView = std::min(geometry.top(row + 1), view.bottom()) - std::max(top, view.top);
        if (inView * 10 >= std::min(geometry.height(row), view.height))
            visibleNow.messages.append(id);
    }
    visibleNow.end = geometry.height() + TranscriptGeometry::endSpace - view.bottom() < endDistance;
    visibleNow.start = !visibleNow.end && view.top < startDistance && !shown.ids.empty() &&
                       shown.ids.front() == TranscriptID::older();
    if (lastVisible == visibleNow)
        return;
    lastVisible = visibleNow;
    // Emit the signal later, because its receivers may change the collection.
    QMetaObject::invokeMethod(
        this,
        [this, visibleNow] {
            if (lastVisible == visibleNow)
                Q_EMIT visibleMessagesChanged(visibleNow.messages, visibleNow.end, visibleNow.start,
                                              position->revision);
        },
        Qt::QueuedConnection);
}

#include "moc_MessageList.cpp"
