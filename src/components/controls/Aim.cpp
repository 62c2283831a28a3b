#include "Aim.h"

#include "Clock.h"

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

/// From seeing something to having pressed it.
constexpr auto reaction = 400ms;
/// So long a list may go on scrolling, and a page sliding in, after what the person has done.
constexpr auto settling = 700ms;
/// It takes a part of a frame to see where everything lies.
constexpr auto betweenSights = 100ms;
/// A hand at rest moves the mouse by less.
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

/// Where all of them lay in a window.
struct Sight {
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

class Aim final : public QObject {
public:
    using QObject::QObject;

    bool isAstray(const QQuickItem& item, const QPointF& point) const {
        const auto* pressed = &item;
        while (pressed && !Target::is(*pressed))
            pressed = pressed->parentItem();
        // Nothing has moved since what was seen last.
        const auto sight = std::ranges::find_if(sights, [&](const Sight& sight) {
            return sight.window == item.window() && Clock::now() - sight.seen <= reaction;
        });
        if (!aims || !pressed || sight == sights.end())
            return false;
        const auto before = std::ranges::find(sight->targets, pressed, &Target::item);
        const bool isNew = before == sight->targets.end();
        if (!isNew && before->place.contains(point) && isSame(*before))
            return false;
        return std::ranges::any_of(sight->targets, [&](const Target& target) {
            const bool isDrawnAnew = isNew && (!target.item || !target.item->isVisible()) &&
                                     target.name == Target::nameOf(*pressed);
            return target.place.contains(point) && !isThere(target, point) && !isDrawnAnew;
        });
    }

private:
    bool eventFilter(QObject* receiver, QEvent* event) override {
        if (event->type() == QEvent::MouseButtonPress) {
            const auto* const item = qobject_cast<const QQuickItem*>(receiver);
            return item && isAstray(*item, static_cast<const QSinglePointEvent&>(*event).scenePosition());
        }
        if (!receiver->isWindowType())
            return false;
        switch (event->type()) {
        case QEvent::MouseMove:
            move(static_cast<const QSinglePointEvent&>(*event).globalPosition());
            break;
        case QEvent::DragMove:
            move(static_cast<const QWindow*>(receiver)->mapToGlobal(
                static_cast<const QDropEvent&>(*event).position()));
            break;
        // Once for each frame, before anything is laid out anew.
        case QEvent::UpdateRequest:
            if (const auto* const window = qobject_cast<const QQuickWindow*>(receiver))
                look(*window);
            break;
        case QEvent::MouseButtonRelease:
        case QEvent::TouchEnd:
        case QEvent::KeyPress:
        case QEvent::Wheel:
            calm = Clock::now() + settling;
            place = mouse;
            aims = false;
            sights.clear();
            break;
        default:
            break;
        }
        return false;
    }

    void move(const QPointF& to) {
        mouse = to;
        aims = aims || (to - place).manhattanLength() >= unrest;
    }

    void look(const QQuickWindow& window) {
        const auto now = Clock::now();
        std::erase_if(sights, [&](const Sight& sight) { return now - sight.seen > reaction; });
        const auto isRecent = [&](const Sight& sight) {
            return sight.window == &window && now - sight.seen < betweenSights;
        };
        if (now <= calm || std::ranges::any_of(sights, isRecent))
            return;
        sights.push_back({.seen = now, .window = &window});
        sights.back().add(*window.contentItem(), {});
    }

    static bool isSame(const Target& target) {
        return target.item && target.item->property("actsOn").toString() == target.actsOn;
    }
    static bool isThere(const Target& target, const QPointF& point) {
        return isSame(target) && target.item->isVisible() &&
               target.item->contains(target.item->mapFromScene(point));
    }

    QPointF mouse;
    /// Where it was when the person last did something.
    QPointF place;
    /// What moves before that, the person has moved.
    Clock::time_point calm;
    /// The mouse has moved since. Until it does, whatever comes, however late, is what the person wanted.
    bool aims = false;
    /// Those of the last moments, oldest first.
    std::deque<Sight> sights;
};

QPointer<Aim> aim;

} // namespace

QObject* keepPressesToTheirAim() {
    aim = new Aim(QCoreApplication::instance());
    QCoreApplication::instance()->installEventFilter(aim);
    return aim;
}

bool hasJustSlidUnder(const QQuickItem& item, const QPointF& point) {
    return aim && aim->isAstray(item, point);
}
