#include "MisplacedClicks.h"

#include "Clock.h"
#include "PressFilter.h"

#include <QCoreApplication>
#include <QDropEvent>
#include <QGuiApplication>
#include <QMouseEvent>
#include <QPointer>
#include <QQuickWindow>
#include <QStyleHints>
#include <QtQuick/private/qquickaccessibleattached_p.h>
#include <QtQuick/private/qquickitem_p.h>
#include <algorithm>
#include <deque>
#include <vector>

namespace {

/// How long people take from seeing something to pressing it.
constexpr auto reactionTime = 300ms;
/// How long lists may go on scrolling after the wheel or a finger, and how long pages may take to open after
/// a click or a key.
constexpr auto settlingTime = 700ms;
/// The time between two snapshots, because each one takes part of a frame's time.
constexpr auto snapshotInterval = 50ms;
/// In pixels. A resting hand moves the mouse by less.
constexpr double movementThreshold = 6;

/// A button, or a row of a list.
struct Target {
    QPointer<QQuickItem> item;
    QRectF place;
    QString name;
    /// See `Clickable`.
    QString actsOn;
    /// If it has just moved away, a click that was meant for it still counts.
    bool takesMissedClicks = false;
    /// The list that contains it, or null. Only for comparison, because the list may have been deleted.
    const QQuickItem* list = nullptr;

    static bool is(const QQuickItem& item) {
        return item.inherits("QQuickAbstractButton") || hasRole(item, QAccessible::ListItem);
    }
    /// Returns the target that contains this item, or null.
    static const QQuickItem* around(const QQuickItem& item) {
        const auto* target = &item;
        while (target && !is(*target))
            target = target->parentItem();
        return target;
    }
    static bool hasRole(const QQuickItem& item, QAccessible::Role role) {
        const auto* const about = QQuickItemPrivate::get(&item);
        return about->isAccessible && about->accessibleRole() == role;
    }
    static const QQuickItem* listAround(const QQuickItem& item) {
        const auto* list = item.parentItem();
        while (list && !hasRole(*list, QAccessible::List))
            list = list->parentItem();
        return list;
    }
    static Target of(QQuickItem& item, const QPointF& corner) {
        return {.item = &item,
                .place = QRectF(corner, item.size()),
                .name = nameOf(item),
                .actsOn = item.property("actsOn").toString(),
                .takesMissedClicks = item.property("takesMissedClicks").toBool(),
                .list = listAround(item)};
    }
    static QString nameOf(const QQuickItem& item) {
        const auto* const told = QQuickAccessibleAttached::attachedProperties(&item);
        return told && !told->name().isEmpty() ? told->name() : item.property("text").toString();
    }
};

/// A snapshot of the positions of all targets in a window.
struct Snapshot {
    Clock::time_point seen;
    const QQuickWindow* window;
    std::vector<Target> targets;

    void add(const QQuickItem& parent, const QPointF& corner) {
        for (auto* const item : QQuickItemPrivate::get(&parent)->childItems) {
            if (!item->isVisible())
                continue;
            const auto place = corner + item->position();
            if (Target::is(*item))
                targets.push_back(Target::of(*item, place));
            add(*item, place);
        }
    }
};

class MisplacedClicks final : public PressFilter {
public:
    using PressFilter::PressFilter;

    /// Returns the target that the person is aiming at, if `item` has only just replaced it at this point.
    /// Returns null otherwise.
    const Target* missedTarget(const QQuickItem& item, const QPointF& point) const {
        const auto* const pressed = Target::around(item);
        if (!mouseHasMoved || !pressed)
            return nullptr;
        // If there is no snapshot within the reaction time, nothing has moved, or the person is scrolling.
        for (const auto& snapshot : snapshots)
            if (snapshot.window == item.window() && Clock::now() - snapshot.seen <= reactionTime)
                if (const auto* const missed = replacedTarget(snapshot, *pressed, point))
                    return missed;
        return nullptr;
    }

private:
    /// Returns the target that was at this point, and isn't there any more, or null.
    const Target* replacedTarget(const Snapshot& snapshot, const QQuickItem& pressed,
                                 const QPointF& point) const {
        const auto before = std::ranges::find(snapshot.targets, &pressed, &Target::item);
        const bool isNew = before == snapshot.targets.end();
        if (!isNew && before->place.contains(point) && isSame(*before))
            return nullptr;
        const auto* const list = Target::listAround(pressed);
        const auto replaced = std::ranges::find_if(snapshot.targets, [&](const Target& target) {
            if (!target.place.contains(point) || isThere(target, point))
                return false;
            const bool isDrawnAnew =
                (!target.item || !target.item->isVisible()) && target.name == Target::nameOf(pressed);
            // People know what is on the page that they open. But a new row in the same list isn't a result
            // of their action.
            const bool isOpened = Clock::now() <= opening && !(list && target.list == list);
            return !(isNew && (isDrawnAnew || isOpened));
        });
        return replaced == snapshot.targets.end() ? nullptr : &*replaced;
    }

    bool ignores(QObject& receiver, QEvent& event) override {
        if (const auto* const item = qobject_cast<const QQuickItem*>(&receiver)) {
            if (event.type() == QEvent::MouseButtonPress || event.type() == QEvent::MouseButtonDblClick)
                return ignoresPress(*item, static_cast<const QSinglePointEvent&>(event));
            return event.type() == QEvent::MouseMove &&
                   hasLeftMouse(*item, static_cast<const QSinglePointEvent&>(event));
        }
        if (!receiver.isWindowType())
            return false;
        switch (event.type()) {
        case QEvent::MouseButtonPress:
            pressPlace = static_cast<const QSinglePointEvent&>(event).globalPosition();
            break;
        case QEvent::MouseMove:
            move(static_cast<const QSinglePointEvent&>(event).globalPosition());
            break;
        case QEvent::DragMove:
            move(static_cast<const QWindow&>(receiver).mapToGlobal(
                static_cast<const QDropEvent&>(event).position()));
            break;
        // Sent once for each frame, before the layout changes.
        case QEvent::UpdateRequest:
            if (const auto* const window = qobject_cast<const QQuickWindow*>(&receiver))
                trackMouse(*window);
            break;
        case QEvent::TouchEnd:
        case QEvent::Wheel:
            scrolling = Clock::now() + settlingTime;
            snapshots.clear();
            act();
            break;
        case QEvent::MouseButtonRelease:
        case QEvent::KeyPress:
            act();
            break;
        default:
            break;
        }
        return false;
    }

    bool ignoresPress(const QQuickItem& item, const QSinglePointEvent& press) {
        if (!mouseHasMoved && Clock::now() <= doubleClicking)
            return true;
        const auto* const missed = missedTarget(item, press.scenePosition());
        if (!missed)
            return false;
        if (missed->takesMissedClicks && press.button() == Qt::LeftButton && isSame(*missed)) {
            doubleClicking = Clock::now() + std::chrono::milliseconds(
                                                QGuiApplication::styleHints()->mouseDoubleClickInterval());
            QMetaObject::invokeMethod(missed->item, "clicked");
        }
        return true;
    }

    /// Returns whether a pressed button has moved away while the mouse has stayed. Without this event, it
    /// remains pressed until the release, and so is clicked.
    bool hasLeftMouse(const QQuickItem& item, const QSinglePointEvent& event) const {
        return item.inherits("QQuickAbstractButton") && !item.contains(event.position()) &&
               (event.globalPosition() - pressPlace).manhattanLength() < movementThreshold;
    }

    void act() {
        opening = Clock::now() + settlingTime;
        place = mouse;
        mouseHasMoved = false;
    }

    void move(const QPointF& to) {
        mouse = to;
        mouseHasMoved = mouseHasMoved || (to - place).manhattanLength() >= movementThreshold;
    }

    void trackMouse(const QQuickWindow& window) {
        const auto now = Clock::now();
        std::erase_if(snapshots,
                      [&](const Snapshot& snapshot) { return now - snapshot.seen > reactionTime; });
        const auto isRecent = [&](const Snapshot& snapshot) {
            return snapshot.window == &window && now - snapshot.seen < snapshotInterval;
        };
        if (now <= scrolling || std::ranges::any_of(snapshots, isRecent))
            return;
        snapshots.push_back({.seen = now, .window = &window});
        snapshots.back().add(*window.contentItem(), {});
    }

    static bool isSame(const Target& target) {
        return target.item && target.item->property("actsOn").toString() == target.actsOn;
    }
    static bool isThere(const Target& target, const QPointF& point) {
        return isSame(target) && target.item->isVisible() &&
               target.item->contains(target.item->mapFromScene(point));
    }

    QPointF mouse;
    /// The position of the mouse when a button was pressed last.
    QPointF pressPlace;
    /// The position of the mouse at the person's last action.
    QPointF place;
    /// Movements before this time are caused by the person's scrolling.
    Clock::time_point scrolling;
    /// Pages that appear before this time were opened by the person's last action.
    Clock::time_point opening;
    /// After a click on a row that has moved away, clicks at the same point before this time are part of a
    /// double click, and not meant for the row that is there now.
    Clock::time_point doubleClicking;
    /// Whether the mouse has moved since the last action. If it hasn't, the person wants the result of that
    /// action, however late it appears under the mouse.
    bool mouseHasMoved = false;
    /// The snapshots within the reaction time, oldest first.
    std::deque<Snapshot> snapshots;
};

QPointer<MisplacedClicks> filter;

} // namespace

QObject* ignoreMisplacedClicks() {
    filter = new MisplacedClicks(QCoreApplication::instance());
    QCoreApplication::instance()->installEventFilter(filter);
    return filter;
}

bool hasJustMovedUnder(const QQuickItem& item, const QPointF& point) {
    return filter && filter->missedTarget(item, point);
}
