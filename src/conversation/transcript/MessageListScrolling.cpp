#include "MessageList.h"

#include <QDeadlineTimer>
#include <QGuiApplication>
#include <QQuickWindow>
#include <QStyleHints>

// Scrolling, and preparing rows for it.

namespace {

constexpr int lineStep = 24;
constexpr int keyStep = 48;
/// How much of the page stays in view after Page Up or Page Down.
constexpr int pageOverlap = 48;
constexpr auto slice = std::chrono::microseconds(800);

double pixelsPerAngle() {
    const int step = QGuiApplication::styleHints()->wheelScrollLines() * lineStep;
    return double(step) / int(QWheelEvent::DefaultDeltasPerStep);
}

} // namespace

void MessageList::anchorHere() {
    target.reset();
    showsEnd = false;
    if (const auto seen = geometry.rows(view); seen.first < seen.last)
        anchor = {geometry.ids()[size_t(seen.first)], geometry.top(seen.first) - view.top};
}

void MessageList::keepAnchored(int pixels) {
    view.top += pixels;
    if (anchor)
        anchor->offset -= pixels;
    polish();
}

/// While the person scrolls, expensive changes of rows are delayed: two of them in one frame would be
/// noticeable.
bool MessageList::postpone(std::function<void()> change) {
    if (!scrolling || adjusting)
        return false;
    postponed.push_back(std::move(change));
    polish();
    return true;
}

void MessageList::moved() {
    target.reset();
    showsEnd = false;
    beginUserScroll();
    polish();
}

/// Marks the list as being scrolled, until it has been still for a moment.
void MessageList::beginUserScroll() {
    const auto& motion = collection.value().motion;
    if (motion)
        motion->moved();
    if (!settling && motion) {
        scrolling = true;
        lastVisible.reset(); // report again, because the person has scrolled now
        settling = scope.start([this, motion]() -> Task<> {
            co_await motion->waitUntilStill();
            scrolling = false;
            polish();
        });
    }
}

void MessageList::scrollBy(int pixels) {
    // When a new row starts a timer, Qt advances all animations immediately, also this one in the middle of
    // the layout.
    if (adjusting) {
        QMetaObject::invokeMethod(this, [this, pixels] { scrollBy(pixels); }, Qt::QueuedConnection);
        return;
    }
    goesUp = pixels < 0;
    view.top += pixels;
    if (anchor)
        anchor->offset -= pixels;
    moved();
}

void MessageList::scrollSmoothly(int pixels) {
    if (reducedMotion)
        return scrollBy(pixels);
    // The animation only starts with the next frame, but expensive work already has to wait.
    goesUp = pixels < 0;
    beginUserScroll();
    smooth.add(pixels);
}

void MessageList::scrollTo(double position) {
    smooth.stop();
    anchor.reset();
    const int top = int(std::lround(position * (geometry.height() + TranscriptGeometry::endSpace)));
    goesUp = top < std::exchange(view.top, top);
    moved();
    // Set the end as the target, because new rows may be higher than estimated.
    if (position + visibleShare >= 1)
        target = TranscriptPosition::Bottom();
}

void MessageList::wheelEvent(QWheelEvent* event) {
    wheelHasTurned = true;
    if ((event->modifiers() & Qt::ControlModifier) || geometry.ids().empty()) {
        event->ignore();
        return;
    }
    // On X11, mouse wheels report pixels, too, but these are useless.
    static const bool hasPixels = QGuiApplication::platformName() != u"xcb";
    const int angle = event->angleDelta().y();
    if (hasPixels && event->hasPixelDelta()) {
        smooth.stop();
        scrollBy(-event->pixelDelta().y());
    } else if (angle % QWheelEvent::DefaultDeltasPerStep == 0) {
        scrollSmoothly(-int(angle * pixelsPerAngle()));
    } else {
        smooth.stop();
        wheelRest -= angle * pixelsPerAngle();
        const int pixels = int(wheelRest);
        wheelRest -= pixels;
        scrollBy(pixels);
    }
    event->accept();
}

void MessageList::keyPressEvent(QKeyEvent* event) {
    event->setAccepted(!(event->modifiers() & ~Qt::KeypadModifier) && scrollByKey(event->key()));
}

bool MessageList::scrollByKey(int key) {
    if (geometry.ids().empty())
        return false;
    const int page = std::max(view.height - pageOverlap, pageOverlap);
    switch (key) {
    case Qt::Key_Up:
        scrollSmoothly(-keyStep);
        return true;
    case Qt::Key_Down:
        scrollSmoothly(keyStep);
        return true;
    case Qt::Key_PageUp:
        scrollSmoothly(-page);
        return true;
    case Qt::Key_PageDown:
        scrollSmoothly(page);
        return true;
    case Qt::Key_Home:
        scrollTo(0);
        return true;
    case Qt::Key_End:
        if (collection.value().followsEnd)
            scrollTo(1);
        else
            Q_EMIT latestWanted();
        return true;
    default:
        return false;
    }
}

void MessageList::itemChange(ItemChange change, const ItemChangeData& data) {
    if (change == ItemSceneChange) {
        disconnect(focusChange);
        if (data.window)
            focusChange =
                connect(data.window, &QQuickWindow::activeFocusItemChanged, this, &MessageList::showFocus);
    }
    QQuickItem::itemChange(change, data);
}

/// Scrolls to a control in the list when it gets the focus by keyboard.
void MessageList::showFocus() {
    auto* const focused = window() ? window()->activeFocusItem() : nullptr;
    if (focused && !focusesInPlace && QGuiApplication::mouseButtons() == Qt::NoButton)
        reveal(focused);
    polish(); // arrange() depends on the focus
}

void MessageList::focusInPlace(QQuickItem* item) {
    focusesInPlace = true;
    item->forceActiveFocus(Qt::TabFocusReason);
    focusesInPlace = false;
}

bool MessageList::holdsFocus() const {
    auto* const focused = window() ? window()->activeFocusItem() : nullptr;
    return focused && content.isAncestorOf(focused);
}

void MessageList::reveal(QQuickItem* item) {
    if (!content.isAncestorOf(item))
        return;
    const auto area = item->mapRectToItem(this, item->boundingRect()).toAlignedRect();
    const int above = topEdge - area.top();
    const int below = area.bottom() + 1 - (topEdge + view.height);
    if (above > 0 && below < 0) {
        scrollBy(-above);
    } else if (below > 0 && above < 0) {
        // The list follows its end anyway, and will show what has just grown there.
        if (showsEnd && followsEnd)
            return;
        const int rest = geometry.height() + TranscriptGeometry::endSpace - view.bottom();
        const int way = std::min(below, -above);
        scrollBy(rest - way <= TranscriptGeometry::endSpace ? rest : way);
    }
}

void MessageList::timerEvent(QTimerEvent* event) {
    if (event->timerId() == release.timerId()) {
        release.stop();
        return polish();
    }
    if (event->timerId() != preparation.timerId())
        return QQuickItem::timerEvent(event);
    if (hasNewCollection) {
        preparation.stop(); // the rows have to match the collection first
        return;
    }
    // Handling the wheel event has already taken its share of this frame.
    if (std::exchange(wheelHasTurned, false) && scrolling) {
        preparation.stop();
        return;
    }
    const QDeadlineTimer end(slice, Qt::PreciseTimer);
    adjusting = true;
    auto step = Step::small;
    while (step == Step::small && !end.hasExpired())
        step = prepareNext();
    adjusting = false;
    // A large step takes about as long as there is time. While the person scrolls, do the next one after the
    // next frame.
    if (step == Step::none || (step == Step::large && scrolling))
        preparation.stop();
    if (!scrolling && step != Step::small)
        putInOrder();
}

MessageList::Step MessageList::prepareNext() {
    if (!postponed.empty()) {
        const auto change = std::move(postponed.front());
        postponed.pop_front();
        change();
        polish();
        return Step::large;
    }
    if (makeSpareView())
        return Step::large;
    if (const auto row = nextToBuild()) {
        // Creating the time label is a fifth of the work for a row, so it gets a frame of its own.
        if (scrolling && delegates.prepareTime(collection.value().content(*row), shownFrame))
            return Step::large;
        measure(*row, shownRow(*row).height());
        polish();
        return Step::large;
    }
    // The heights of distant rows only matter for the scroll bar, so measure them after scrolling.
    if (scrolling)
        return Step::none;
    const auto order = geometry.measurementOrder(view);
    if (order.empty())
        return Step::none;
    if (measure(order.front(), heightOutOfSight(order.front())))
        polish();
    return Step::small;
}

/// Returns the visible part of the list, and what may become visible next. While the person scrolls, that is
/// mostly ahead: rows that are left behind are reused there, which takes a third of the time of creating new
/// ones.
MessageList::Span MessageList::near(int reach) const {
    if (!scrolling)
        return view.grown(reach);
    const int behind = view.height / 4;
    return {.top = view.top - (goesUp ? reach : behind), .height = view.height + reach + behind};
}

/// The nearest row without delegates, up to a page away.
std::optional<int> MessageList::nextToBuild() const {
    const auto seen = geometry.rows(view);
    const auto range = geometry.rows(near(view.height));
    const auto isMissing = [&](int row) {
        return range.contains(row) && !rows.contains(geometry.ids()[size_t(row)]);
    };
    for (int step = 0; step < range.last - range.first; ++step) {
        if (isMissing(seen.last + step))
            return seen.last + step;
        if (isMissing(seen.first - 1 - step))
            return seen.first - 1 - step;
    }
    return std::nullopt;
}

int MessageList::heightOutOfSight(int row) {
    const auto& shown = collection.value();
    if (const auto shape = storedShape(row))
        if (const auto known = shown.heights->height((*shown.messageAt(row))->messageId, *shape))
            return *known;
    ShownRow probe(delegates);
    probe.show(geometry.ids()[size_t(row)].kind, shown.content(row), shownFrame);
    return std::max(1,
                    probe.height()); // 0 would mean "not measured", and the row would be measured forever
}

/// Sorts the delegates in `content`, because screen readers and the Tab key follow the order of child items.
void MessageList::putInOrder() {
    const ShownRow* above = nullptr;
    const auto near = geometry.rows(view.grown(3 * view.height / 2));
    for (int row = near.first; row < near.last; ++row) {
        const auto shown = rows.find(geometry.ids()[size_t(row)]);
        if (shown == rows.end())
            continue;
        if (above)
            shown->second.follow(*above);
        above = &shown->second;
    }
}
