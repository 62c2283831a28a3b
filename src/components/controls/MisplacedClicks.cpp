#include "MisplacedClicks.h"

#include "Clock.h"
#include "PressFilter.h"

#include <QCoreApplication>
#include <QDropEvent>
#include <QMouseEvent>
#include <QPointer>
#include <QQuickWindow>
#include <QtQuick/private/qquickaccessibleattached_p.h>
#include <QtQuick/private/qquickitem_p.h>
#include <algorithm>
#include <deque>
#include <vector>

namespace {

/// How long people take from seeing something to pressing it.
constexpr auto reaction = 400ms;
/// How long lists may go on scrolling, and pages sliding in, after an action of the person.
constexpr auto settling = 700ms;
/// The time between two snapshots, because each one takes part of a frame's time.
constexpr auto snapshotInterval = 100ms;
/// In pixels. A resting hand moves the mouse by less.
constexpr double unrest = 6;

/// A button, or a row of a list.
struct Target {
    QPointer<QQuickItem> item;
    QRectF place;
    QString name;
    /// See `Clickable`.
    QString actsOn;

    static bool is(const QQuickItem& item) {
        return item.inherits("QQuickAbstractButton") ||
               (QQuickItemPrivate::get(&item)->isAccessible &&
                QQuickItemPrivate::get(&item)->accessibleRole() == QAccessible::ListItem);
    }
    static Target of(QQuickItem& item, const QPointF& corner) {
        return {.item = &item,
                .place = QRectF(corner, item.size()),
                .name = nameOf(item),
                .actsOn = item.property("actsOn").toString()};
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

    bool isMisplaced(const QQuickItem& item, const QPointF& point) const {
        const auto* pressed = &item;
        while (pressed && !Target::is(*pressed))
            pressed = pressed->parentItem();
        // The oldest snapshot within the reaction time. If there is none, nothing has moved, or the person
        // has just moved it.
        const auto snapshot = std::ranges::find_if(snapshots, [&](const Snapshot& snapshot) {
            return snapshot.window == item.window() && Clock::now() - snapshot.seen <= reaction;
        });
        if (!mouseHasMoved || !pressed || snapshot == snapshots.end())
            return false;
        const auto before = std::ranges::find(snapshot->targets, pressed, &Target::item);
        const bool isNew = before == snapshot->targets.end();
        if (!isNew && before->place.contains(point) && isSame(*before))
            return false;
        return std::ranges::any_of(snapshot->targets, [&](const Target& target) {
            const bool isDrawnAnew = isNew && (!target.item || !target.item->isVisible()) &&
                                     target.name == Target::nameOf(*pressed);
            return target.place.contains(point) && !isThere(target, point) && !isDrawnAnew;
        });
    }

private:
    bool ignores(QObject& receiver, QEvent& event) override {
        if (event.type() == QEvent::MouseButtonPress) {
            const auto* const item = qobject_cast<const QQuickItem*>(&receiver);
            return item && isMisplaced(*item, static_cast<const QSinglePointEvent&>(event).scenePosition());
        }
        if (!receiver.isWindowType())
            return false;
        switch (event.type()) {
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
                look(*window);
            break;
        case QEvent::MouseButtonRelease:
        case QEvent::TouchEnd:
        case QEvent::KeyPress:
        case QEvent::Wheel:
            calm = Clock::now() + settling;
            place = mouse;
            mouseHasMoved = false;
            snapshots.clear();
            break;
        default:
            break;
        }
        return false;
    }

    void move(const QPointF& to) {
        mouse = to;
        mouseHasMoved = mouseHasMoved || (to - place).manhattanLength() >= unrest;
    }

    void look(const QQuickWindow& window) {
        const auto now = Clock::now();
        std::erase_if(snapshots, [&](const Snapshot& snapshot) { return now - snapshot.seen > reaction; });
        const auto isRecent = [&](const Snapshot& snapshot) {
            return snapshot.window == &window && now - snapshot.seen < snapshotInterval;
        };
        if (now <= calm || std::ranges::any_of(snapshots, isRecent))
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
    /// The position of the mouse at the person's last action.
    QPointF place;
    /// Movements before this time were caused by the person's last action.
    Clock::time_point calm;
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
    return filter && filter->isMisplaced(item, point);
}
