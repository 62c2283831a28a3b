#include "StackedPopups.h"

#include <QCoreApplication>
#include <QQuickItem>
#include <QQuickWindow>
#include <QWheelEvent>
#include <algorithm>
#include <ranges>

namespace {

/// Returns whether the mouse is over a popup, and no modal popup covers it.
bool isOverPopup(const QQuickWindow& window, const QPointF& mouse) {
    for (const auto* const overlay : window.contentItem()->childItems()) {
        if (!overlay->inherits("QQuickOverlay"))
            continue;
        auto pages = overlay->childItems();
        std::ranges::stable_sort(pages, {}, &QQuickItem::z);
        for (const auto* const page : pages | std::views::reverse) {
            const auto* const popup = page->parent();
            if (!page->isVisible() || !popup || !popup->inherits("QQuickPopup"))
                continue;
            if (page->contains(page->mapFromScene(mouse)))
                return true;
            if (popup->property("modal").toBool())
                return false;
        }
    }
    return false;
}

/// Qt's own filter discards the event if there is a modal popup below the one under the mouse.
class StackedPopups final : public QObject {
public:
    using QObject::QObject;

private:
    bool eventFilter(QObject* receiver, QEvent* event) override {
        if (event->type() != QEvent::Wheel)
            return false;
        const auto* const window = qobject_cast<const QQuickWindow*>(receiver);
        return window && isOverPopup(*window, static_cast<const QWheelEvent&>(*event).position()) &&
               receiver->event(event);
    }
};

} // namespace

void scrollStackedPopups() {
    QCoreApplication::instance()->installEventFilter(new StackedPopups(QCoreApplication::instance()));
}
