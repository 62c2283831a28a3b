#include "MessageList.h"

#include <QDeadlineTimer>
#include <QGuiApplication>
#include <QQuickWindow>
#include <QStyleHints>

// The person's scrolling, and what is made ready for it.

namespace {

constexpr int lineStep = 24;
constexpr int keyStep = 48;
/// What stays in view when a key turns the page.
constexpr int pageOverlap = 48;
constexpr auto slice = std::chrono::microseconds(800);

double pixelsPerAngle() {
    const int step = QGuiApplication::styleHints()->wheelScrollLines() * lineStep;
    return double(step) / int(QWheelEvent::DefaultDeltasPerStep);
}

} // namespace

void MessageList::stay() {
    target.reset();
    showsEnd = false;
    if (const auto seen = geometry.rows(view); seen.first < seen.last)
        anchor = {geometry.ids()[size_t(seen.first)], geometry.top(seen.first) - view.top};
}

void MessageList::keepSight(int pixels) {
    view.top += pixels;
    if (anchor)
        anchor->offset -= pixels;
    polish();
}

/// Two cards in one frame, or one beside a new row, would be felt.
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
    followHand();
    polish();
}

/// The person scrolls, as far as the list can move.
void MessageList::followHand() {
    const auto& motion = collection.value().motion;
    if (motion)
        motion->moved();
    if (!settling && motion) {
        scrolling = true;
        lastSight.reset(); // that the same is seen by their own wish is news
        settling = scope.start([this, motion]() -> Task<> {
            co_await motion->waitUntilStill();
            scrolling = false;
            polish();
        });
    }
}

void MessageList::scrollBy(int pixels) {
    // When a row that is being laid out starts a timer, Qt moves all animations on at once, this one too.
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
    // It moves with the next frames. Until then, too, there is no time for anything large.
    goesUp = pixels < 0;
    followHand();
    smooth.add(pixels);
}

void MessageList::scrollTo(double position) {
    smooth.stop();
    anchor.reset();
    const int top = int(std::lround(position * (geometry.height() + TranscriptGeometry::endSpace)));
    goesUp = top < std::exchange(view.top, top);
    moved();
    // Rows that come into sight may turn out higher than they were thought to be.
    if (position + visibleShare >= 1)
        target = TranscriptPosition::Bottom();
}

void MessageList::wheelEvent(QWheelEvent* event) {
    turned = true;
    if ((event->modifiers() & Qt::ControlModifier) || geometry.ids().empty()) {
        event->ignore();
        return;
    }
    // X11 gives a mouse wheel pixels too, and no sensible ones.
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
    event->setAccepted(!(event->modifiers() & ~Qt::KeypadModifier) && turn(event->key()));
}

bool MessageList::turn(int key) {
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

/// Who walks from control to control with the keyboard sees each of them.
void MessageList::showFocus() {
    auto* const focused = window() ? window()->activeFocusItem() : nullptr;
    if (focused && QGuiApplication::mouseButtons() == Qt::NoButton)
        reveal(focused);
    polish(); // What keys lead to has changed.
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
        // What has just grown at the end comes into sight by itself, as long as the list follows its end.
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
        preparation.stop(); // until the rows are those of the collection again
        return;
    }
    // Bringing the turn here took its share of the frame.
    if (std::exchange(turned, false) && scrolling) {
        preparation.stop();
        return;
    }
    const QDeadlineTimer end(slice, Qt::PreciseTimer);
    adjusting = true;
    auto step = Step::small;
    while (step == Step::small && !end.hasExpired())
        step = prepareNext();
    adjusting = false;
    // A large one takes about as long as there is time. While the person scrolls, the next one waits for its
    // own frame.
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
        // The time above a message takes a fifth of the row's work: it has a frame of its own.
        if (scrolling && delegates.prepareTime(collection.value().content(*row), shownFrame))
            return Step::large;
        measure(*row, shownRow(*row).height());
        polish();
        return Step::large;
    }
    // Heights far away only matter to the scroll bar. They wait for the person's hand to rest.
    if (scrolling)
        return Step::none;
    const auto order = geometry.measurementOrder(view);
    if (order.empty())
        return Step::none;
    if (measure(order.front(), heightOutOfSight(order.front())))
        polish();
    return Step::small;
}

/// What the reader sees, and what may come into sight next. While the person scrolls that lies ahead of them:
/// the rows behind are used again there, which takes a third of the time that new ones take.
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
                    probe.height()); // also where nothing is drawn: otherwise it would be measured for ever
}

/// Screen readers and the Tab key go from one delegate to the next as they lie in `content`.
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
