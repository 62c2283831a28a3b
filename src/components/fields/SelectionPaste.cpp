#include "SelectionPaste.h"

#include "WaylandDesktop.h"

#include <QCoreApplication>
#include <QMouseEvent>
#include <QPointer>
#include <QScopedValueRollback>
#include <QTimer>
#include <QWindow>
#include <utility>

namespace {

class MiddleClicks final : public QObject {
public:
    using QObject::QObject;

private:
    bool eventFilter(QObject* receiver, QEvent* event) override {
        const bool begins = event->type() == QEvent::MouseButtonPress;
        if (giving || (!begins && event->type() != QEvent::MouseButtonRelease))
            return false;
        auto* const window = qobject_cast<QWindow*>(receiver);
        const auto& mouse = static_cast<const QSinglePointEvent&>(*event);
        if (!window || mouse.button() != Qt::MiddleButton)
            return false;
        if (begins)
            waits = !window->isActive() && isWaylandDesktop();
        const bool holds = waits;
        if (!begins && std::exchange(waits, false))
            deliverClick(*window, mouse.position(), mouse.modifiers());
        return holds;
    }

    void deliverClick(QWindow& window, QPointF place, Qt::KeyboardModifiers modifiers) {
        constexpr int moment = 150;
        QTimer::singleShot(moment, &window, [this, place, modifiers, receiver = QPointer(&window)] {
            const QScopedValueRollback guard(giving, true);
            for (const auto type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
                if (!receiver)
                    return;
                const auto held = type == QEvent::MouseButtonPress ? Qt::MiddleButton : Qt::NoButton;
                QMouseEvent event(type, place, receiver->mapToGlobal(place), Qt::MiddleButton, held,
                                  modifiers);
                QCoreApplication::sendEvent(receiver, &event);
            }
        });
    }

    /// A click is being delayed.
    bool waits = false;
    bool giving = false;
};

} // namespace

void delayPasteUntilFocused() {
    QCoreApplication::instance()->installEventFilter(new MiddleClicks(QCoreApplication::instance()));
}
